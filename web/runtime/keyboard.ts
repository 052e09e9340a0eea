const isTextField = (element: Element | null): element is HTMLElement =>
  !!element?.matches('input:not([type=checkbox],[type=radio],[type=file]),textarea,select,[contenteditable]')

function scrollerOf(element: HTMLElement) {
  let parent = element.parentElement
  while (parent && !/auto|scroll/.test(getComputedStyle(parent).overflowY)) parent = parent.parentElement
  return parent
}

const centerOf = (element: Element) => {
  const { left, top, width, height } = element.getBoundingClientRect()
  return { x: left + width / 2, y: top + height / 2 }
}

/** Scrolls the focused field into view, unless a finger could touch its middle: a bar may cover it. */
function revealField() {
  const field = document.activeElement
  if (!isTextField(field)) return
  const { x, y } = centerOf(field)
  if (field.contains(document.elementFromPoint(x, y))) return
  // `scrollIntoView` would also move the whole app.
  const scroller = scrollerOf(field)
  if (scroller) scroller.scrollTop += y - centerOf(scroller).y
}

/**
 * Keeps the app above the on-screen keyboard, and the focused field visible. Some web views shrink when the keyboard opens;
 * others only report which part of the page remains visible.
 */
export function keepAboveKeyboard(app: HTMLElement) {
  const viewport = window.visualViewport!

  function fit() {
    const { clientWidth, clientHeight } = document.documentElement
    // Zooming with two fingers also reduces the visible part.
    const isZoomed = viewport.width < clientWidth - 1
    const top = isZoomed ? 0 : Math.round(viewport.offsetTop)
    const bottom = isZoomed ? 0 : Math.max(0, Math.round(clientHeight - viewport.height) - top)
    app.style.inset = top || bottom ? `${top}px 0 ${bottom}px` : ''
  }

  viewport.addEventListener('resize', fit)
  viewport.addEventListener('scroll', fit)
  new ResizeObserver(revealField).observe(app)
  document.addEventListener('focusin', revealField)
}

/** Resolves when no text field has the focus. Polls, because no event reports that a focused field was removed. */
export async function waitForTypingEnd() {
  while (isTextField(document.activeElement)) await new Promise(resolve => setTimeout(resolve, 500))
}
