import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { normalizePath, type Rolldown } from 'vite'
import { defineConfig } from 'vitest/config'
import { convertToClassicScripts } from './tools/plugins/classic-scripts.ts'
import { compileOnLoad } from './tools/plugins/compile-on-load.ts'
import { icons } from './tools/plugins/icons.ts'
import { preloadHome } from './tools/plugins/preload-home.ts'
import { rpx } from './tools/plugins/rpx.ts'
import { buildVersion } from './tools/version.ts'
import { iconNames } from './web/kit/icon/icon-names.ts'

const web = normalizePath(fileURLToPath(new URL('./web', import.meta.url)))

/** Returns the area that a file belongs to: its folder in `web/`. */
const getTopFolder = (id: string) => (id.startsWith(`${web}/`) ? id.slice(web.length + 1).split('/')[0] : null)

/**
 * Returns the name of the build file for a file in `web/salon/`. Each subject has its own, so that a page with bookings
 * doesn't load the code for bills.
 */
const getSalonGroup = (id: string) => {
  const subject = id.startsWith(`${web}/salon/`) && id.slice(web.length).split('/')[2]
  return subject ? `salon-${subject}` : null
}

/** Returns all files that a file in `web/` imports directly or indirectly, except for those that are loaded on demand. */
function findImports(file: string, context: Rolldown.ChunkingContext) {
  const found = new Set([`${web}/${file}`])
  for (const id of found) context.getModuleInfo(id)?.importedIds.forEach(imported => found.add(imported))
  return found
}

let firstFiles: Set<string> | undefined

/**
 * Returns "index" for files that each start of the app loads: those that the app itself needs, and those that both the sign-in page and
 * the home page need. So neither of these pages loads code of the other one.
 */
function getFirstGroup(id: string, context: Rolldown.ChunkingContext) {
  if (!firstFiles) {
    const home = findImports('dashboard/home/home-page.vue', context)
    const shared = [...findImports('account/login/login-page.vue', context)].filter(file => home.has(file))
    firstFiles = new Set([...findImports('index.html', context), ...shared])
  }
  return firstFiles.has(id) ? 'index' : null
}

/**
 * Defines how the code is divided into files. A few large files load faster on phones than many small ones, even if a
 * page doesn't need all of their code. Each file also contains the modules that it imports, so that the files don't
 * import each other in a cycle. The `index.ts` of all areas are in a file of their own, because they mostly load components on demand.
 */
const codeSplitting = {
  groups: [
    { name: getFirstGroup, priority: 4 },
    { name: 'sign-in', test: /\/login\/login-page\.vue/, priority: 3 },
    { name: 'home', test: /\/home\/home-page\.vue/, priority: 2 },
    { name: 'kit', test: /\/web\/(runtime|core|kit)\//, minShareCount: 2, priority: 1 },
    { name: getSalonGroup, minShareCount: 2, minSize: 6000, priority: 1 },
    { name: 'areas', test: /\/web\/[^/]+\/index\.ts$/, minShareCount: 2, priority: 1 },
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
  plugins: [vue(), icons(iconNames), mode === 'package' ? convertToClassicScripts() : preloadHome(), compileOnLoad()],
  resolve: { alias: { '@': web } },
  define: {
    __BUILD_VERSION__: JSON.stringify(buildVersion(web)),
    // All components use the composition API, so Vue's code for the other one can be left out.
    __VUE_OPTIONS_API__: 'false',
  },
  css: { postcss: { plugins: [rpx] } },
  build: {
    outDir: `../dist/${mode === 'production' ? 'web' : mode}`,
    rolldownOptions: {
      ...(mode === 'kit' && { input: `${web}/gallery.html` }),
      output: { codeSplitting },
    },
    emptyOutDir: true,
    // Only with "ios", the build keeps `-webkit-text-size-adjust`. Without it, iPhones enlarge texts when they are held sideways.
    target: ['chrome100', 'safari15.4', 'ios15.4'],
  },
  test: {
    root: '.',
    // By default, tests run without a simulated browser page, because creating one takes longer than most tests. Tests
    // that need one begin with: @vitest-environment happy-dom
    include: ['{web,shell,merchant,tools}/**/*.test.ts'],
    restoreMocks: true,
    // Without this, the `localStorage` that Node.js has since version 25 would replace that of the simulated browser page.
    execArgv: process.allowedNodeEnvironmentFlags.has('--experimental-webstorage') ? ['--no-experimental-webstorage'] : [],
    // Tests write times as they are in the salon: `new Date(2026, 11, 24)`.
    env: { TZ: 'Asia/Shanghai' },
    // Timeout in milliseconds. It is long enough for a machine that is busy with other work.
    testTimeout: 120_000,
  },
}))
