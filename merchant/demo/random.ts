export type Random = ReturnType<typeof createRandom>

/** Chance that falls the same way at every start. */
export function createRandom(seed = 1) {
  let state = seed

  /** From 0 up to, not including, 1. */
  function next() {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  return {
    /** Begins anew, so that what follows depends on these numbers alone and not on what was drawn before. */
    restart(...seeds: number[]) {
      state = seeds.reduce((mixed, number) => Math.imul(mixed ^ number, 0x9e3779b1) ^ (number >>> 7), 17)
    },
    chance: (share: number) => next() < share,
    /** A whole number, both ends included. */
    between: (low: number, high: number) => low + Math.floor(next() * (high - low + 1)),
    pick: <Item>(items: readonly Item[]) => items[Math.floor(next() * items.length)],
  }
}
