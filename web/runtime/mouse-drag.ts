/** Minimum length of a drag in pixels. A shorter movement of the mouse is a click. */
const minDistance = 5

function findScrollArea(element: Element | null) {
  for (let box = element; box; box = box.parentElement) {
    const scrolls = box.scrollWidth > box.clientWidth && /auto|scroll/.test(getComputedStyle(box).overflowX)
    if (scrolls && getComputedStyle(box, '::-webkit-scrollbar').display === 'none') return box
  }
  return undefined
}

const cancelEvent = (event: Event) => {
  event.preventDefault()
  event.stopPropagation()
}

/** Lets users scroll horizontal areas by dragging them with the mouse. */
export function enableMouseDragging() {
  addEventListener('pointerdown', ({ pointerType, button, clientX, target }) => {
    if (pointerType !== 'mouse' || button || (target as Element).closest('input,textarea')) return
    const area = findScrollArea(target as Element)
    if (!area) return
    const start = area.scrollLeft
    let isDragged = false
    const until = new AbortController()
    const { signal } = until

    function move(event: PointerEvent) {
      // No button is pressed any more, because the user released it outside the window.
      if (!event.buttons) return until.abort()
      isDragged ||= Math.abs(event.clientX - clientX) > minDistance
      if (isDragged) area!.scrollLeft = start + clientX - event.clientX
    }
    function end() {
      until.abort()
      if (!isDragged) return
      addEventListener('click', cancelEvent, true)
      setTimeout(() => removeEventListener('click', cancelEvent, true))
    }
    addEventListener('pointermove', move, { signal })
    for (const name of ['selectstart', 'dragstart']) addEventListener(name, cancelEvent, { signal, capture: true })
    for (const name of ['pointerup', 'pointercancel']) addEventListener(name, end, { signal })
  })
}
