import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { rpx } from '../tools/rpx.ts'

const path = (file: string) => fileURLToPath(new URL(file, import.meta.url))

/** The phone app's own pages, and the page that plays a phone around them. */
export default defineConfig({
  root: path('.'),
  base: './',
  plugins: [vue()],
  resolve: { alias: { '@': path('../web') } },
  css: { postcss: { plugins: [rpx] } },
  build: {
    outDir: '../dist/phone',
    emptyOutDir: true,
    target: ['chrome100', 'safari15.4'],
    rolldownOptions: { input: [path('index.html'), path('phone.html')] },
  },
})
