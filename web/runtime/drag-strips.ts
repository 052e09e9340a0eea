/** How far a mouse moves before it drags, in pixels: less is a click. */
const least = 5

/** The nearest box around an element that scrolls sideways and shows no bar for it. */
function stripAround(element: Element | null) {
  for (let box = element; box; box = box.parentElement) {
    const scrolls = box.scrollWidth > box.clientWidth && /auto|scroll/.test(getComputedStyle(box).overflowX)
    if (scrolls && getComputedStyle(box, '::-webkit-scrollbar').display === 'none') return box
  }
  return undefined
}

const refuse = (event: Event) => {
  event.preventDefault()
  event.stopPropagation()
}

/** At a desk the mouse drags what a finger pushes aside on a phone: its wheel only turns up and down. */
export function dragStrips() {
  addEventListener('pointerdown', ({ pointerType, button, clientX, target }) => {
    if (pointerType !== 'mouse' || button || (target as Element).closest('input,textarea')) return
    const strip = stripAround(target as Element)
    if (!strip) return
    const start = strip.scrollLeft
    let isDragged = false
    const until = new AbortController()
    const { signal } = until

    function move(event: PointerEvent) {
      // It was let go outside the window.
      if (!event.buttons) return until.abort()
      isDragged ||= Math.abs(event.clientX - clientX) > least
      if (isDragged) strip!.scrollLeft = start + clientX - event.clientX
    }
    /** What the mouse is let go over wasn't clicked. */
    function end() {
      until.abort()
      if (!isDragged) return
      addEventListener('click', refuse, true)
      setTimeout(() => removeEventListener('click', refuse, true))
    }
    addEventListener('pointermove', move, { signal })
    for (const name of ['selectstart', 'dragstart']) addEventListener(name, refuse, { signal, capture: true })
    for (const name of ['pointerup', 'pointercancel']) addEventListener(name, end, { signal })
  })
}
