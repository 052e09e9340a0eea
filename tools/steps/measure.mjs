import { runAlone } from './browsers.mjs'

let line = Promise.resolve()

/** Factor by which the processor is slowed down during measurements. */
let slowdown = 4

/** Milliseconds that the bare page needed to respond to a tap on the machine for which the limits were defined. */
const bareTap = 49

/**
 * Adapts the slowdown to the speed of this machine, so that the results can be compared with the limits, and returns the new slowdown.
 * `bareTapHere` is the time in milliseconds that the bare page needed to respond to a tap with the slowdown before this call.
 */
export function calibrateSlowdown(bareTapHere) {
  slowdown *= bareTap / bareTapHere
  return slowdown
}

/**
 * Runs `work` while the page's processor is slowed down and the tool's other browsers are paused, and returns its result. Measurements run
 * one after the other, so `work` must not wait for another measurement.
 */
export function measureSlowed(page, work) {
  const result = line.then(() =>
    runAlone(page.context().browser(), async () => {
      const devtools = await page.context().newCDPSession(page)
      const slowDown = rate => devtools.send('Emulation.setCPUThrottlingRate', { rate })
      await slowDown(slowdown)
      try {
        return await work()
      } finally {
        await slowDown(1)
        await devtools.detach()
      }
    }),
  )
  line = result.catch(() => undefined)
  return result
}

export const median = figures => figures.toSorted((a, b) => a - b)[Math.floor(figures.length / 2)]

/**
 * Returns the second-fastest of several times. Other programs on the machine can only make a measurement slower, so this is closer
 * to the app's own time than the median.
 */
export const secondFastest = times => times.toSorted((a, b) => a - b)[1]

/**
 * Waits until an element that matches `selector` can be tapped and `hasBegun` returns `true`. Resolves with the time at which the element
 * was drawn, as `performance.now()` returns it. Rejects after 30 seconds. This function runs in the page.
 */
export function waitUntilDrawn(selector, hasBegun = () => true) {
  const takesTap = element => {
    const box = element.getBoundingClientRect()
    const [left, right] = [Math.max(box.left, 0), Math.min(box.right, innerWidth)]
    const [top, bottom] = [Math.max(box.top, 0), Math.min(box.bottom, innerHeight)]
    return left < right && top < bottom && element.contains(document.elementFromPoint((left + right) / 2, (top + bottom) / 2))
  }
  return new Promise((resolve, reject) => {
    setTimeout(() => reject(new Error(`For half a minute there was nothing to tap like ${selector}`)), 30_000)
    const look = () => {
      if (![...document.querySelectorAll(selector)].some(takesTap) || !hasBegun()) return requestAnimationFrame(look)
      const end = () => resolve(performance.now())
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = end
      port2.postMessage('')
      // The next frame also ends the measurement, because the message can arrive several frames late during animations.
      requestAnimationFrame(end)
    }
    requestAnimationFrame(look)
  })
}

/** Opens a URL while the processor is slowed down. Returns the milliseconds until an element that matches `selector` can be tapped. */
export async function measureOpening(page, url, selector) {
  await page.addInitScript(`window.drawn = (${waitUntilDrawn})(${JSON.stringify(selector)})`)
  return measureSlowed(page, async () => {
    await page.goto(url, { waitUntil: 'commit' })
    return page.evaluate(() => window.drawn)
  })
}

/**
 * Taps an element. Returns the milliseconds until an element that matches `selector` can be tapped. With
 * `isSimulatedEvent` the time starts at the click event, for buttons that simulate an external event.
 */
export const measureTap = (page, locator, selector, isSimulatedEvent = false) =>
  measureSlowed(page, async () => {
    // The code ends with "void 0", because `evaluate` would wait for the promise if that were the last value.
    await page.evaluate(`{
    let start
    const note = ({ timeStamp }) => (start = ${isSimulatedEvent} ? performance.now() : timeStamp)
    addEventListener(${isSimulatedEvent} ? 'click' : 'pointerdown', note, { once: true, capture: true })
    window.answered = (${waitUntilDrawn})(${JSON.stringify(selector)}, () => start).then(now => now - start)
    void 0
  }`)
    await locator.tap()
    return page.evaluate(() => window.answered)
  })

/**
 * Sends the reply that `holdReplyTo` holds back (see visit.mjs). Returns the milliseconds until an element that matches
 * `selector` can be tapped.
 */
export const measureReply = (page, selector) =>
  measureSlowed(page, () =>
    page.evaluate(`{
  const start = performance.now()
  window.sendReply();
  (${waitUntilDrawn})(${JSON.stringify(selector)}).then(end => end - start)
}`),
  )

/**
 * Types a letter into the focused field while the processor is slowed down. Returns the milliseconds until the text of the first element
 * that matches `selector` changes.
 */
export const measureTyping = (page, selector) =>
  measureSlowed(page, async () => {
    await page.evaluate(selector => {
      const first = () => {
        const element = document.querySelector(selector)
        return element?.matches('input, textarea') ? element.value : element?.textContent
      }
      const before = first()
      let start
      addEventListener('keydown', ({ timeStamp }) => (start = timeStamp), { once: true, capture: true })
      window.followed = new Promise((resolve, reject) => {
        setTimeout(() => reject(new Error(`A letter changed nothing like ${selector}`)), 30_000)
        const { port1, port2 } = new MessageChannel()
        port1.onmessage = () => resolve(performance.now() - start)
        const look = () => (first() === before || !start ? requestAnimationFrame(look) : port2.postMessage(''))
        requestAnimationFrame(look)
      })
    }, selector)
    await page.keyboard.press('z')
    return page.evaluate(() => window.followed)
  })

/** Returns the duration in milliseconds of each frame while `work` runs. */
export async function measureFrames(page, work) {
  await page.evaluate(() => {
    window.times = []
    const note = time => requestAnimationFrame(next => window.times.push(next - time) && note(next))
    requestAnimationFrame(note)
  })
  await work()
  return page.evaluate(() => window.times)
}

/**
 * Scrolls the element in the middle of the page at 2400 px per second while the processor is slowed down. `distance` contains `xDistance`
 * or `yDistance` in pixels; a negative one scrolls right or down. Returns the duration of each frame in milliseconds.
 */
export const measureScroll = (page, devtools, distance) =>
  measureSlowed(page, () =>
    measureFrames(page, () => devtools.send('Input.synthesizeScrollGesture', { x: 190, y: 400, speed: 2400, ...distance })),
  )
