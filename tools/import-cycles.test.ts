// @vitest-environment node
import { build } from 'vite'
import { expect, it } from 'vitest'
import { forbidImportCycles } from './import-cycles'

/**
 * The modules themselves form no cycle: `start` needs `a` and `d`, `d` needs `a`, `a` needs `b`,
 * and `b` needs `c`. Only their grouping into files can create one.
 */
const sources: Record<string, string> = {
  start: `import { a } from 'a'; import { d } from 'd'; console.log(a, d)`,
  a: `import { b } from 'b'; export const a = () => b`,
  b: `import { c } from 'c'; export const b = () => c`,
  c: `export const c = () => 'c'`,
  d: `import { a } from 'a'; export const d = () => a`,
}

/**
 * Without recursive inclusion, a group holds just the modules that its pattern matches.
 */
const buildOf = (files: Record<string, RegExp>) => build({
  configFile: false,
  logLevel: 'silent',
  plugins: [forbidImportCycles(), { name: 'sources', resolveId: id => id in sources ? id : undefined, load: id => sources[id] }],
  build: {
    write: false,
    minify: false,
    rolldownOptions: {
      input: 'start',
      output: {
        entryFileNames: '[name].js',
        chunkFileNames: '[name].js',
        codeSplitting: {
          includeDependenciesRecursively: false,
          groups: Object.entries(files).map(([name, test]) => ({ name, test })),
        },
      },
    },
  },
})

it('a build fails if its output files import each other in a cycle', async () => {
  // Here `b` needs `c` from the second file, and `d` needs `a` from the first. In the next
  // grouping, only the first file needs the second.
  await expect(buildOf({ first: /^[ab]$/, second: /^[cd]$/ })).rejects.toThrow('first.js → second.js → first.js')
  await expect(buildOf({ first: /^[ad]$/, second: /^[bc]$/ })).resolves.toBeDefined()
})
