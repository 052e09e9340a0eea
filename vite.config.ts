import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { forbidImportCycles } from './tools/import-cycles.ts'
import { convertToClassicScripts } from './tools/classic.ts'
import { compileOnLoad } from './tools/compile-on-load.ts'
import { icons } from './tools/icons.ts'
import { rpx } from './tools/rpx.ts'
import { buildVersion } from './tools/version.ts'
import { glyphs } from './web/kit/icon/glyphs.ts'

const web = fileURLToPath(new URL('./web', import.meta.url))

/** Returns the top-level folder in web/ that contains a file. */
const getTopFolder = (id: string) => (id.startsWith(`${web}/`) ? id.slice(web.length + 1).split('/')[0] : null)

/** Groups shared salon code by subject, so that a page with bookings doesn't load the code for bills. */
const getSalonGroup = (id: string) => {
  const subject = id.startsWith(`${web}/salon/`) && id.slice(web.length).split('/')[2]
  return subject ? `salon-${subject}` : null
}

/**
 * Defines how code is split into files. A few larger files load faster on phones than dozens of small ones, even if a page
 * doesn't need all of their code. Each group includes its dependencies, so that files don't import each other in a cycle.
 */
const codeSplitting = {
  groups: [
    { name: 'index', tags: ['$initial' as const], priority: 4 },
    { name: 'sign-in', test: /\/login\/login-page\.vue/, priority: 3 },
    { name: 'home', test: /\/home\/home-page\.vue/, priority: 2 },
    { name: 'kit', test: /\/web\/(runtime|core|kit)\//, minShareCount: 2, priority: 1 },
    { name: getSalonGroup, minShareCount: 2, minSize: 6000, priority: 1 },
    { name: 'salon', test: /\/web\/salon\//, minShareCount: 2, priority: 1 },
    { name: getTopFolder, minShareCount: 2 },
  ],
}

/**
 * `vite build` creates the web app; `--mode package` creates classic scripts for the phone app, which opens them from files;
 * `--mode kit` creates the gallery for tests and measurements.
 */
export default defineConfig(({ mode }) => ({
  root: 'web',
  base: './',
  plugins: [
    vue(),
    icons(glyphs),
    mode === 'package' && convertToClassicScripts(),
    compileOnLoad(),
    forbidImportCycles(),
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
    // Without a DOM by default, since creating one takes longer than most tests. Tests that need it begin with:
    // @vitest-environment happy-dom
    include: ['{web,shell,merchant,tools}/**/*.test.ts'],
    restoreMocks: true,
    // Generous, so that tests don't fail on a busy machine.
    testTimeout: 30_000,
  },
}))
