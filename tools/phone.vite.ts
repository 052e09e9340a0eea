import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { rpx } from './plugins/rpx.ts'

const shell = fileURLToPath(new URL('../shell/', import.meta.url))

/** Builds the phone app, and the page with the simulated phone. */
export default defineConfig({
  root: shell,
  base: './',
  plugins: [vue()],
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
