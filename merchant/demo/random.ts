export type Random = ReturnType<typeof createRandom>

/** Returns functions for random numbers and choices. With the same seed, the same calls always return the same results. */
export function createRandom(seed = 1) {
  let state = seed

  /** Returns a number from 0 to 1, excluding 1. */
  function nextNumber() {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  return {
    /** Starts a new sequence with these seeds, so that the following random numbers don't depend on earlier calls. */
    restart(...seeds: number[]) {
      state = seeds.reduce((mixed, number) => Math.imul(mixed ^ number, 0x9e3779b1) ^ (number >>> 7), 17)
    },
    chance: (share: number) => nextNumber() < share,
    between: (low: number, high: number) => low + Math.floor(nextNumber() * (high - low + 1)),
    /** Returns a random item of the list, which must not be empty. */
    pick: <Item>(items: readonly Item[]) => items[Math.floor(nextNumber() * items.length)]!,
  }
}
