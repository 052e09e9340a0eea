import { readImports, resolveImport, toProjectPath } from './files.js'

/** Converts a pattern such as "web/*" to a regular expression. "*" matches one folder or file name, "**" any path. */
const pattern = glob => new RegExp(`^${glob.replaceAll('.', '\\.').replace(/\*+/g, stars => (stars === '*' ? '[^/]+' : '.+'))}$`)

function forEachImport(context, check) {
  const path = toProjectPath(context.filename)
  const visit = node => {
    const target = typeof node.source?.value === 'string' && resolveImport(path, node.source.value)
    if (target) check({ node, path, target, isType: (node.importKind ?? node.exportKind) === 'type' })
  }
  return { ImportDeclaration: visit, ExportNamedDeclaration: visit, ExportAllDeclaration: visit, ImportExpression: visit }
}

/**
 * Lint rule: a folder can only import files from certain other folders. `uses` lists them, and `types` lists folders
 * from which it can only import types.
 */
const importDirections = {
  meta: { type: 'problem', schema: { type: 'array' } },
  create(context) {
    return forEachImport(context, ({ node, path, target, isType }) => {
      const line = context.options.find(({ folder }) => pattern(`${folder}/**`).test(path))
      const own = line && path.match(pattern(`${line.folder}/**`).source.replace(/\/\.\+\$$/, '/'))[0]
      if (!line || target.startsWith(own)) return
      const allowed = [...line.uses, ...(isType ? (line.types ?? []) : [])]
      if (allowed.some(glob => pattern(glob).test(target))) return
      const list = [...line.uses, ...(line.types ?? []).map(glob => `types of ${glob}`)].join(', ') || 'nothing'
      context.report({ node, message: `${own} may only import its own files and ${list}, not ${target}.` })
    })
  },
}

let loops
let readAt = 0

/** Returns the imports of all files that are part of an import cycle, or that import such a file. */
function readCyclicImports() {
  // The result is reused for 20 seconds. Editors run this rule again and again while files change.
  if (Date.now() - readAt < 20_000) return loops
  loops = readImports(['web', 'shell', 'merchant'])
  for (let before = 0; before !== loops.size;) {
    before = loops.size
    for (const [path, targets] of loops) if (!targets.some(target => loops.has(target))) loops.delete(path)
  }
  readAt = Date.now()
  return loops
}

function findImportPath(from, to) {
  const cameFrom = new Map([[from, undefined]])
  for (const path of cameFrom.keys()) {
    if (path === to) {
      const files = [path]
      while (cameFrom.get(files[0])) files.unshift(cameFrom.get(files[0]))
      return files
    }
    for (const next of readCyclicImports().get(path) ?? []) if (!cameFrom.has(next)) cameFrom.set(next, path)
  }
}

/** Lint rule: files can't import each other in a cycle. Type imports and dynamic imports are allowed. */
const noImportCycles = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    return forEachImport(context, ({ node, path, target, isType }) => {
      if (isType || node.type === 'ImportExpression') return
      const files = readCyclicImports().has(path) && findImportPath(target, path)
      if (files) context.report({ node, message: `Import cycle: ${[path, ...files].join(' → ')}` })
    })
  },
}

export default { rules: { 'import-directions': importDirections, 'no-import-cycles': noImportCycles } }
