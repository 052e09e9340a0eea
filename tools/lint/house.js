import { imported, pathOf, readImports } from './files.js'

const pattern = glob => new RegExp(`^${glob.replaceAll('.', '\\.').replace(/\*+/g, stars => (stars === '*' ? '[^/]+' : '.+'))}$`)

/** Calls `check` with each import of a file and the file of ours it names. */
function onImports(context, check) {
  const path = pathOf(context.filename)
  const visit = node => {
    const target = typeof node.source?.value === 'string' && imported(path, node.source.value)
    if (target) check({ node, path, target, isType: (node.importKind ?? node.exportKind) === 'type' })
  }
  return { ImportDeclaration: visit, ExportNamedDeclaration: visit, ExportAllDeclaration: visit, ImportExpression: visit }
}

/** Each room may use what its line lists, besides itself; of what stands in `types`, only types. */
const directions = {
  meta: { type: 'problem', schema: { type: 'array' } },
  create(context) {
    return onImports(context, ({ node, path, target, isType }) => {
      const line = context.options.find(({ room }) => pattern(`${room}/**`).test(path))
      const own = line && path.match(pattern(`${line.room}/**`).source.replace(/\/\.\+\$$/, '/'))[0]
      if (!line || target.startsWith(own)) return
      const allowed = [...line.uses, ...(isType ? line.types ?? [] : [])]
      if (allowed.some(glob => pattern(glob).test(target))) return
      const list = [...line.uses, ...(line.types ?? []).map(glob => `types of ${glob}`)].join(', ') || 'nothing'
      context.report({ node, message: `${own} may import ${list} besides what is its own, so not ${target}.` })
    })
  },
}

let loops
let readAt = 0

/** The imports of those files only that stand in a circle or lead into one. */
function readLoops() {
  // an editor keeps this loaded while files change
  if (Date.now() - readAt < 20_000) return loops
  loops = readImports(['web', 'shell', 'merchant'])
  for (let before = 0; before !== loops.size; ) {
    before = loops.size
    for (const [path, targets] of loops) if (!targets.some(target => loops.has(target))) loops.delete(path)
  }
  readAt = Date.now()
  return loops
}

/** The files on the way from one to another. */
function way(from, to) {
  const cameFrom = new Map([[from, undefined]])
  for (const path of cameFrom.keys()) {
    if (path === to) {
      const files = [path]
      while (cameFrom.get(files[0])) files.unshift(cameFrom.get(files[0]))
      return files
    }
    for (const next of readLoops().get(path) ?? []) if (!cameFrom.has(next)) cameFrom.set(next, path)
  }
}

/** Files that need each other to start. Types and what is loaded later may point back. */
const circles = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    return onImports(context, ({ node, path, target, isType }) => {
      if (isType || node.type === 'ImportExpression') return
      const files = readLoops().has(path) && way(target, path)
      if (files) context.report({ node, message: `A circle of imports: ${[path, ...files].join(' → ')}` })
    })
  },
}

export default { rules: { directions, circles } }
