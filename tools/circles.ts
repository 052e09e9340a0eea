import type { Plugin } from 'vite'

/**
 * Lets a build fail in which files import each other in a circle: which of them runs first is luck then, and what it takes
 * from the others may not be there yet.
 */
export function noCircles(): Plugin {
  return {
    name: 'no-circles',
    apply: 'build',
    generateBundle(_, bundle) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      const circle = findCircle(new Map(chunks.map(({ fileName, imports }) => [fileName, imports])))
      if (circle) this.error(`Built files import each other in a circle: ${circle.join(' → ')}`)
    },
  }
}

/** Files of which each imports the next, the last one being the first again. */
export function findCircle(imports: Map<string, string[]>) {
  const free = new Set<string>()
  function search(file: string, way: string[]): string[] | undefined {
    if (way.includes(file)) return [...way.slice(way.indexOf(file)), file]
    if (free.has(file)) return undefined
    for (const other of imports.get(file) ?? []) {
      const circle = search(other, [...way, file])
      if (circle) return circle
    }
    free.add(file)
  }
  for (const file of imports.keys()) {
    const circle = search(file, [])
    if (circle) return circle
  }
}
