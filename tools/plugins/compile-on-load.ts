import type { Plugin } from 'vite'

/**
 * Adds a comment to each script of a build, except for libraries with their own script. The comment makes the browser compile all
 * functions while loading. Otherwise, the browser would compile each function at its first call, which delays taps.
 */
export function compileOnLoad(): Plugin {
  return {
    name: 'compile-on-load',
    apply: 'build',
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const chunk of Object.values(bundle)) {
          if (chunk.type !== 'chunk' || chunk.facadeModuleId?.includes('node_modules')) continue
          chunk.code = `//# allFunctionsCalledOnLoad\n${chunk.code}`
        }
      },
    },
  }
}
