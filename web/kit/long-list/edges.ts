/** Entries in a line, from the first up to but not including `end`. */
export interface Span {
  first: number
  end: number
}

/** Where entries of these sizes begin and end when they stand in a line: entry `i` fills `edges[i]` to `edges[i + 1]`. */
export function edgesOf(sizes: ArrayLike<number>) {
  const edges = new Float64Array(sizes.length + 1)
  for (let place = 0; place < sizes.length; place++) edges[place + 1] = edges[place]! + sizes[place]!
  return edges
}

/** The entry that lies at a distance from the start; before the first and behind the last, those. */
function entryAt(edges: ArrayLike<number>, distance: number) {
  let low = 0
  let high = Math.max(0, edges.length - 2)
  while (low < high) {
    const middle = (low + high + 1) >> 1
    if (edges[middle]! <= distance) low = middle
    else high = middle - 1
  }
  return low
}

/**
 * The entries to draw for a view of the line: those it shows and half as many again on either side, or another `part`,
 * since a finger moves the content before the page learns of it.
 */
export function spanAround(edges: ArrayLike<number>, from: number, to: number, part = 0.5): Span {
  if (edges.length < 2) return { first: 0, end: 0 }
  const margin = (to - from) * part
  return { first: entryAt(edges, from - margin), end: entryAt(edges, to + margin) + 1 }
}
