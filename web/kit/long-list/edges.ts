/** A range of indexes. `end` is the first index after the range. */
export interface IndexRange {
  first: number
  end: number
}

/** Returns where entries of these sizes begin and end: entry `i` lies between `edges[i]` and `edges[i + 1]`. */
export function getEdges(sizes: ArrayLike<number>) {
  const edges = new Float64Array(sizes.length + 1)
  for (let place = 0; place < sizes.length; place++) edges[place + 1] = edges[place]! + sizes[place]!
  return edges
}

/** Returns the index of the entry at a position, or of the nearest entry if the position is outside the list. */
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
 * Returns which entries to render for a visible range: those in it, and more above and below, because the browser scrolls before
 * the page is informed. `margin` says how many more, as a share of the visible range.
 */
export function getRangeToRender(edges: ArrayLike<number>, from: number, to: number, margin = 0.5): IndexRange {
  if (edges.length < 2) return { first: 0, end: 0 }
  const extra = (to - from) * margin
  return { first: indexAtPosition(edges, from - extra), end: indexAtPosition(edges, to + extra) + 1 }
}
