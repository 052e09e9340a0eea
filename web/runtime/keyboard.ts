import { wait } from './wait'

/** Whether an element opens the phone's keyboard or a list of options when it gets the focus. */
const isTextField = (element: Element | null | undefined): element is HTMLElement =>
  !!element?.matches('input:not([type=checkbox],[type=radio],[type=file]),textarea,select,[contenteditable]')

/**
 * Removes the focus from the text field that has it. This also completes text that an input method is still composing, and closes the
 * on-screen keyboard.
 */
export function leaveTextField() {
  const field = globalThis.document?.activeElement
  if (isTextField(field)) field.blur()
}

function findScroller(element: HTMLElement) {
  let parent = element.parentElement
  while (parent && !/auto|scroll/.test(getComputedStyle(parent).overflowY)) parent = parent.parentElement
  return parent
}

const centerOf = (element: Element) => {
  const { left, top, width, height } = element.getBoundingClientRect()
  return { x: left + width / 2, y: top + height / 2 }
}

function revealField() {
  const field = document.activeElement
  if (!isTextField(field)) return
  const { x, y } = centerOf(field)
  if (field.contains(document.elementFromPoint(x, y))) return
  // `scrollIntoView` isn't used, because it would also scroll the whole app.
  const scroller = findScroller(field)
  if (scroller) scroller.scrollTop += y - centerOf(scroller).y
}

/**
 * Keeps the app above the on-screen keyboard, and scrolls the focused field into view. Some browsers don't reduce the page's height when
 * the keyboard opens.
 */
export function keepAboveKeyboard(app: HTMLElement) {
  const viewport = window.visualViewport!
  const fullHeight = document.documentElement.clientHeight

  function fitApp() {
    const { clientWidth, clientHeight } = document.documentElement
    // While the page is zoomed, the visible area is smaller even without a keyboard.
    const isZoomed = viewport.width < clientWidth - 1
    const top = isZoomed ? 0 : Math.round(viewport.offsetTop)
    const bottom = isZoomed ? 0 : Math.max(0, Math.round(clientHeight - viewport.height) - top)
    app.style.inset = top || bottom ? `${top}px 0 ${bottom}px` : ''
    // An open keyboard covers the phone's gesture area, so pages don't need to leave space for it.
    const hasKeyboard = !isZoomed && clientHeight - bottom < 0.8 * fullHeight
    app.style.setProperty('--safe-bottom', hasKeyboard ? '0px' : '')
  }

  viewport.addEventListener('resize', fitApp)
  viewport.addEventListener('scroll', fitApp)
  let height = app.clientHeight
  new ResizeObserver(() => {
    // Does nothing when the app grows because the keyboard was hidden: the field often still has the focus, but the user may have scrolled
    // away from it.
    if (app.clientHeight < height) revealField()
    height = app.clientHeight
  }).observe(app)
  document.addEventListener('focusin', revealField)
}

/** Resolves when no text field has the focus. Checks this every half second, because no event reports that a focused field was removed. */
export async function waitForTypingEnd() {
  while (isTextField(document.activeElement)) await wait(500)
}
