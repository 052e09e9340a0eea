import type { Plugin } from 'vite'

/**
 * Fails the build if output files import each other in a cycle, because their order of execution would be undefined.
 */
export function forbidImportCycles(): Plugin {
  return {
    name: 'forbid-import-cycles',
    apply: 'build',
    generateBundle(_, bundle) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      const circle = findImportCycle(new Map(chunks.map(({ fileName, imports }) => [fileName, imports])))
      if (circle) this.error(`Built files import each other in a circle: ${circle.join(' → ')}`)
    },
  }
}

/** Finds an import cycle. The first file is repeated at the end. */
export function findImportCycle(imports: Map<string, string[]>) {
  const free = new Set<string>()
  function search(file: string, path: string[]): string[] | undefined {
    if (path.includes(file)) return [...path.slice(path.indexOf(file)), file]
    if (free.has(file)) return undefined
    for (const other of imports.get(file) ?? []) {
      const circle = search(other, [...path, file])
      if (circle) return circle
    }
    free.add(file)
  }
  for (const file of imports.keys()) {
    const circle = search(file, [])
    if (circle) return circle
  }
}
