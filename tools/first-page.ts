import type { Plugin } from 'vite'

interface Graph {
  getModuleInfo(id: string): { importedIds: readonly string[] } | null
}

/** A module with everything that it can't run without. */
function withNeeds(id: string, graph: Graph, found = new Set<string>()) {
  if (found.has(id)) return found
  found.add(id)
  graph.getModuleInfo(id)?.importedIds.forEach(other => withNeeds(other, graph, found))
  return found
}

/**
 * Shortens the way from the app's start to its first page. What this page shares with others comes in one file instead of
 * twenty, since each costs a slow phone some milliseconds, and the browser compiles the code while it loads.
 */
export function firstPage(main: string, page: string): Plugin {
  const folder = page.slice(0, page.lastIndexOf('/') + 1)
  let shared: Set<string> | undefined

  function findShared(graph: Graph) {
    const atStart = withNeeds(main, graph)
    return new Set([...withNeeds(page, graph)].filter(id => !atStart.has(id) && !id.startsWith(folder)))
  }

  const basics = {
    name: (id: string, graph: Graph) => ((shared ??= findShared(graph)).has(id) ? 'basics' : null),
    priority: 1,
    includeDependenciesRecursively: false,
  }
  return {
    name: 'first-page',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups: [basics] } } } } }),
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
