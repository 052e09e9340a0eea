import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { noCircles } from './circles.ts'
import { rpx } from './rpx.ts'

const shell = fileURLToPath(new URL('../shell/', import.meta.url))

/** The phone app's own pages, and the page that plays a phone around them. */
export default defineConfig({
  root: shell,
  base: './',
  plugins: [vue(), noCircles()],
  resolve: { alias: { '@': fileURLToPath(new URL('../web', import.meta.url)) } },
  css: { postcss: { plugins: [rpx] } },
  build: {
    outDir: '../dist/phone',
    emptyOutDir: true,
    target: ['chrome100', 'safari15.4'],
    rolldownOptions: {
      input: [`${shell}index.html`, `${shell}phone.html`],
      output: { codeSplitting: { groups: [{ name: 'shared', minShareCount: 2 }] } },
    },
  },
})
