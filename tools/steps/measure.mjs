/** What can be timed in a page. */
import { alone } from './browsers.mjs'

let line = Promise.resolve()

/** How many times the processor is slowed down while a page is timed. */
let slowdown = 4

/** The milliseconds in which the bare page answered a tap on the machine that the limits were set on, slowed four times. */
const bareTap = 49

/** Makes this machine as slow as that one, given what the bare page takes here: a figure then means the same everywhere. */
export function matchPhone(bareTapHere) {
  slowdown *= bareTap / bareTapHere
  return slowdown
}

/**
 * Times a page on a slowed processor, one page after the other. Between these times all get ready at full speed, which is
 * most of the work.
 */
export function timed(page, work) {
  const result = line.then(() => alone(page.context().browser(), async () => {
    const devtools = await page.context().newCDPSession(page)
    const slowDown = rate => devtools.send('Emulation.setCPUThrottlingRate', { rate })
    await slowDown(slowdown)
    try {
      return await work()
    } finally {
      await slowDown(1)
      await devtools.detach()
    }
  }))
  line = result.catch(() => undefined)
  return result
}

export const median = figures => figures.toSorted((a, b) => a - b)[Math.floor(figures.length / 2)]

/**
 * Runs in the page: answers with the moment at which the first frame has been drawn that shows such an element, or a
 * part of it, where it takes a tap. It looks from the start on, so that what it costs to begin isn't counted, and answers
 * only once something has begun.
 */
export function drawn(selector, hasBegun = () => true) {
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
      // While something moves, the browser may draw several frames before it reads a message.
      requestAnimationFrame(end)
    }
    requestAnimationFrame(look)
  })
}

/** Opens an address; answers with the milliseconds until an element with this CSS selector takes a tap. */
export async function timeToOpen(page, url, selector) {
  await page.addInitScript(`window.drawn = (${drawn})(${JSON.stringify(selector)})`)
  return timed(page, async () => {
    await page.goto(url, { waitUntil: 'commit' })
    return page.evaluate(() => window.drawn)
  })
}

/**
 * Taps; answers with the milliseconds until an element with this CSS selector, which the tap brings, takes a tap itself. Where
 * the button only plays something that comes by itself, they count from the moment when the page hears the tap.
 */
export const timeToAnswer = (page, locator, selector, comesByItself = false) => timed(page, async () => {
  // "void", or this would wait for the answer itself
  await page.evaluate(`{
    let start
    const note = ({ timeStamp }) => (start = ${comesByItself} ? performance.now() : timeStamp)
    addEventListener(${comesByItself} ? 'click' : 'pointerdown', note, { once: true, capture: true })
    window.answered = (${drawn})(${JSON.stringify(selector)}, () => start).then(now => now - start)
    void 0
  }`)
  await locator.tap()
  return page.evaluate(() => window.answered)
})

/** Types a letter where the focus is; answers with the milliseconds until the first of these elements says something else. */
export const timeToFollow = (page, selector) => timed(page, async () => {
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

/** The milliseconds that each frame takes while something is done. */
export async function framesWhile(page, work) {
  await page.evaluate(() => {
    window.times = []
    const note = time => requestAnimationFrame(next => window.times.push(next - time) && note(next))
    requestAnimationFrame(note)
  })
  await work()
  return page.evaluate(() => window.times)
}

/**
 * Scrolls what stands in the middle of the page, by default a screen in a third of a second; answers with the
 * milliseconds that each frame took. A negative distance brings what lies below, or to the right.
 */
export const framesOfScroll = (page, devtools, way) => timed(page, () =>
  framesWhile(page, () => devtools.send('Input.synthesizeScrollGesture', { x: 190, y: 400, speed: 2400, ...way })))
