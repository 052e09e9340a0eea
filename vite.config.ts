import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { classicScripts } from './tools/classic.ts'
import { firstPage } from './tools/first-page.ts'
import { icons } from './tools/icons.ts'
import { rpx } from './tools/rpx.ts'
import { buildVersion } from './tools/version.ts'
import { glyphs } from './web/kit/icon/glyphs.ts'

const web = fileURLToPath(new URL('./web', import.meta.url))

/**
 * What pages share travels in a few larger files: to fetch and start dozens of tiny ones takes a phone longer than what
 * a page doesn't need of them.
 */
const codeSplitting = {
  groups: [
    { name: 'index', tags: ['$initial' as const], priority: 1 },
    { name: 'shared', minShareCount: 2, entriesAware: true, entriesAwareMergeThreshold: 30_000 },
  ],
}

/** The name of a shared file would tell all the pages that share it. */
const fileOf = (name = '') => `assets/${name.startsWith('shared~') ? 'shared' : '[name]'}-[hash]`

/**
 * `vite build` writes modules for the web; with `--mode package`, classic scripts for phones, which open them from files;
 * with `--mode kit`, the page that shows the kit, for tests and measurements.
 */
export default defineConfig(({ mode }) => ({
  root: 'web',
  base: './',
  plugins: [
    vue(),
    icons(glyphs),
    mode === 'package' && classicScripts(),
    firstPage(`${web}/main.ts`, `${web}/account/login/login-page.vue`),
  ],
  resolve: { alias: { '@': web } },
  define: { __BUILD_VERSION__: JSON.stringify(buildVersion(web)) },
  css: { postcss: { plugins: [rpx] } },
  build: {
    outDir: `../dist/${mode === 'production' ? 'web' : mode}`,
    rolldownOptions: {
      ...(mode === 'kit' && { input: `${web}/gallery.html` }),
      output: {
        codeSplitting,
        chunkFileNames: ({ name }) => `${fileOf(name)}.js`,
        assetFileNames: ({ names: [name] }) => `${fileOf(name)}[extname]`,
      },
    },
    emptyOutDir: true,
    target: ['chrome100', 'safari15.4'],
  },
  test: {
    root: '.',
    environment: 'happy-dom',
    include: ['{web,shell,merchant,tools}/**/*.test.ts'],
    restoreMocks: true,
  },
}))
