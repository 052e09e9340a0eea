import type { Plugin } from 'vite'

/** Fails the build if files import each other in a cycle, because they could then run in the wrong order. */
export const forbidImportCycles = (): Plugin => ({
  name: 'forbid-import-cycles',
  apply: 'build',
  config: () => ({ build: { rolldownOptions: { checks: { circularDependency: true } } } }),
  onLog(_, { code, message }) {
    if (code === 'CIRCULAR_DEPENDENCY') throw new Error(message)
  },
})
