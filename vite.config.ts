import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { noCircles } from './tools/circles.ts'
import { classicScripts } from './tools/classic.ts'
import { compiledAtOnce } from './tools/compiled-at-once.ts'
import { icons } from './tools/icons.ts'
import { rpx } from './tools/rpx.ts'
import { buildVersion } from './tools/version.ts'
import { glyphs } from './web/kit/icon/glyphs.ts'

const web = fileURLToPath(new URL('./web', import.meta.url))

/** The folder in web/ that a file of ours lies in. */
const roomOf = (id: string) => (id.startsWith(`${web}/`) ? id.slice(web.length + 1).split('/')[0] : null)

/** What several areas share of the salon comes by subject: a page that shows a booking compiles no bills. */
const subjectOf = (id: string) => {
  const subject = id.startsWith(`${web}/salon/`) && id.slice(web.length).split('/')[2]
  return subject ? `salon-${subject}` : null
}

/**
 * How the code is divided into files. To fetch and start dozens of small ones takes a phone longer than what a page doesn't
 * need of a few larger ones. Each group takes along what its files need, so that none needs a later one.
 */
const codeSplitting = {
  groups: [
    { name: 'index', tags: ['$initial' as const], priority: 4 },
    { name: 'sign-in', test: /\/login\/login-page\.vue/, priority: 3 },
    { name: 'home', test: /\/home\/home-page\.vue/, priority: 2 },
    { name: 'kit', test: /\/web\/(runtime|core|kit)\//, minShareCount: 2, priority: 1 },
    { name: subjectOf, minShareCount: 2, minSize: 6000, priority: 1 },
    { name: 'salon', test: /\/web\/salon\//, minShareCount: 2, priority: 1 },
    { name: roomOf, minShareCount: 2 },
  ],
}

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
    compiledAtOnce(),
    noCircles(),
  ],
  resolve: { alias: { '@': web } },
  define: { __BUILD_VERSION__: JSON.stringify(buildVersion(web)) },
  css: { postcss: { plugins: [rpx] } },
  build: {
    outDir: `../dist/${mode === 'production' ? 'web' : mode}`,
    rolldownOptions: {
      ...(mode === 'kit' && { input: `${web}/gallery.html` }),
      output: { codeSplitting },
    },
    emptyOutDir: true,
    target: ['chrome100', 'safari15.4'],
  },
  test: {
    root: '.',
    // Most rules need no page, and making one takes longer than they do. Tests that do begin with:
    // @vitest-environment happy-dom
    include: ['{web,shell,merchant,tools}/**/*.test.ts'],
    restoreMocks: true,
    // A busy machine is no fault.
    testTimeout: 30_000,
  },
}))
