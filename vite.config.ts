import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { classicScripts } from './tools/classic.ts'
import { icons } from './tools/icons.ts'
import { rpx } from './tools/rpx.ts'
import { buildVersion } from './tools/version.ts'
import { glyphs } from './web/kit/icon/glyphs.ts'

const web = fileURLToPath(new URL('./web', import.meta.url))

/**
 * `vite build` writes modules for the web; with `--mode package`, classic scripts for phones, which open them from files;
 * with `--mode kit`, the page that shows the kit, for tests and measurements.
 */
export default defineConfig(({ mode }) => ({
  root: 'web',
  base: './',
  plugins: [vue(), icons(glyphs), mode === 'package' && classicScripts(process.env.SETTINGS)],
  resolve: { alias: { '@': web } },
  define: { __BUILD_VERSION__: JSON.stringify(buildVersion(web)) },
  css: { postcss: { plugins: [rpx] } },
  build: {
    outDir: `../dist/${mode === 'production' ? 'web' : mode}`,
    ...(mode === 'kit' && { rolldownOptions: { input: `${web}/gallery.html` } }),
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
