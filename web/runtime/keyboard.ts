const isField = (element: Element | null): element is HTMLElement =>
  !!element?.matches('input,textarea,select,[contenteditable]')

function scrollerOf(element: HTMLElement) {
  let around = element.parentElement
  while (around && !/auto|scroll/.test(getComputedStyle(around).overflowY)) around = around.parentElement
  return around
}

const middleOf = (element: Element) => {
  const { left, top, width, height } = element.getBoundingClientRect()
  return { x: left + width / 2, y: top + height / 2 }
}

/** A field counts as seen when a finger would touch its middle: a bar may lie over it. */
function reveal() {
  const field = document.activeElement
  if (!isField(field)) return
  const { x, y } = middleOf(field)
  if (field.contains(document.elementFromPoint(x, y))) return
  // Only its own scroller moves: `scrollIntoView` would push the whole app up, too.
  const scroller = scrollerOf(field)
  if (scroller) scroller.scrollTop += y - middleOf(scroller).y
}

/**
 * Keeps the app above the on-screen keyboard, and the field one writes in to be seen. Some web views shrink when the
 * keyboard rises; others leave the page as it is, and only tell which part of it can still be seen.
 */
export function keepAboveKeyboard(app: HTMLElement) {
  const seen = window.visualViewport!

  function fit() {
    const { clientWidth, clientHeight } = document.documentElement
    // Whoever enlarges the page with two fingers sees less of it, too.
    const isEnlarged = seen.width < clientWidth - 1
    const top = isEnlarged ? 0 : Math.round(seen.offsetTop)
    const bottom = isEnlarged ? 0 : Math.max(0, Math.round(clientHeight - seen.height) - top)
    app.style.inset = top || bottom ? `${top}px 0 ${bottom}px` : ''
  }

  seen.addEventListener('resize', fit)
  seen.addEventListener('scroll', fit)
  new ResizeObserver(reveal).observe(app)
  document.addEventListener('focusin', reveal)
}
