/** In pixels: a mouse that moves less clicks. */
const least = 5

/** Returns the nearest element around another that scrolls sideways without a scroll bar. */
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

/** Lets the mouse drag areas that scroll sideways, which on a computer has no other way. */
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
      // The button was released outside the window.
      if (!event.buttons) return until.abort()
      isDragged ||= Math.abs(event.clientX - clientX) > least
      if (isDragged) strip!.scrollLeft = start + clientX - event.clientX
    }
    /** Prevents the click at the end of a drag. */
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
