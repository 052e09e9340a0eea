import { readFileSync } from 'node:fs'
import type { Plugin, Rolldown } from 'vite'

/**
 * Converts the build to scripts that aren't modules, because browsers don't load modules for pages that are opened from
 * a file. `classic-loader.js` loads these scripts.
 */
export function convertToClassicScripts(): Plugin {
  return {
    name: 'classic-scripts',
    config: () => ({
      build: {
        modulePreload: false,
        rolldownOptions: { output: { format: 'cjs', strict: true }, checks: { emptyImportMeta: false } },
      },
      // URLs are relative to the page, because the code runs after its script element has finished.
      experimental: {
        renderBuiltUrl: (file, { hostType }) => (hostType === 'js' ? { runtime: JSON.stringify(file) } : { relative: true }),
      },
    }),
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const chunk of Object.values(bundle)) {
          if (chunk.type === 'chunk') chunk.code = wrapChunk(chunk)
        }
        this.emitFile({ type: 'asset', fileName: 'settings.js', source: 'window.QUORVIA_SETTINGS = {}\n' })
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle, chunk }) {
        const needs = Object.values(bundle!).flatMap(other =>
          other.type === 'chunk' ? [[other.fileName, [...other.imports, ...other.viteMetadata!.importedCss]]] : [],
        )
        const loader = readFileSync(new URL('./classic-loader.js', import.meta.url), 'utf8')
        const start = `startFromFiles(${JSON.stringify(toRelativePath(chunk!.fileName))}, ${JSON.stringify(Object.fromEntries(needs))})`
        return html
          .replace(/\s*<(script type="module"|link rel="stylesheet")[^>]*>(<\/script>)?/g, '')
          .replace('</body>', () => `<script>\n${loader}\n${start}\n</script>\n</body>`)
      },
    },
  }
}

const toRelativePath = (file: string) => './' + file.replace('assets/', '')

/** Matches `import('./other')` as the bundler writes it. */
const dynamicImport = /Promise\.resolve\(\)\.then\(\(\)=>(?=(?:\/\*[^*]*\*\/)?\s*(?:[\w$.]+\()?require\(("[^"]+")\))/g

/**
 * Returns a chunk's code as a call of the function `chunk` in `classic-loader.js`. Also converts the dynamic imports in this code to calls
 * of the loader.
 */
function wrapChunk(chunk: Rolldown.OutputChunk) {
  let found = 0
  const code = chunk.code.replaceAll('__VITE_PRELOAD__', 'void 0').replace(dynamicImport, (_, name: string) => {
    found++
    return `require.load(${name}).then(()=>`
  })
  if (found < chunk.dynamicImports.length) throw new Error(`${chunk.fileName} loads other chunks in a way that is not known here`)
  return `chunk(${JSON.stringify(chunk.fileName)},function(require,exports){${code}\n})`
}
