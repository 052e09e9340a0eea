const maxMilliseconds = 10_000
const requiredTaps = 5

/** Returns a tap listener that calls `open` if the fifth tap is less than ten seconds after the first. */
export function useTapSeries(open: () => void) {
  let lastTime = -Infinity
  let clickCount = 0

  return function gotoEngineer() {
    const now = performance.now()
    if (now - lastTime >= maxMilliseconds) {
      lastTime = now
      clickCount = 1
    } else if (++clickCount >= requiredTaps) {
      clickCount = 0
      open()
    }
  }
}
