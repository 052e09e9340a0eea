const span = 10_000
const enough = 5

/** Counts taps on what doesn't look like a button: five within ten seconds of the first open what it hides. */
export function useTapSeries(open: () => void) {
  let lastTime = 0
  let clickCount = 0

  return function gotoEngineer() {
    const now = Date.now()
    if (now - lastTime >= span) {
      lastTime = now
      clickCount = 1
    } else if (++clickCount >= enough) {
      clickCount = 0
      open()
    }
  }
}
