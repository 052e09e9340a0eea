/** A range of entries, without `end`. */
export interface Span {
  first: number
  end: number
}

/** Returns the edges of entries that follow each other: entry `i` is between `edges[i]` and `edges[i + 1]`. */
export function edgesOf(sizes: ArrayLike<number>) {
  const edges = new Float64Array(sizes.length + 1)
  for (let place = 0; place < sizes.length; place++) edges[place + 1] = edges[place]! + sizes[place]!
  return edges
}

/** Returns the index of the entry at a position, or the first or last one if it is outside. */
function indexAtPosition(edges: ArrayLike<number>, distance: number) {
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
 * Returns the entries to render for a visible range. It includes half a range more on either side, or another `part`, because the
 * browser scrolls before the page is informed.
 */
export function spanAround(edges: ArrayLike<number>, from: number, to: number, part = 0.5): Span {
  if (edges.length < 2) return { first: 0, end: 0 }
  const margin = (to - from) * part
  return { first: indexAtPosition(edges, from - margin), end: indexAtPosition(edges, to + margin) + 1 }
}
