import { onBeforeUnmount, onMounted, shallowRef, type Ref } from 'vue'
import { rpxToPx } from '@/runtime/units'

/** Which part of an element its scrollers show, in pixels from the element's upper left corner. */
export interface SeenPart {
  top: number
  bottom: number
  left: number
  right: number
  /** How much of the element is still to come below. */
  below: number
}

/** In rpx. */
export const halfScreen = 700

/** The nearest box around an element that scrolls it up and down, or sideways. */
function scrollerOf(element: HTMLElement, axis: 'overflowX' | 'overflowY') {
  for (let box = element.parentElement; box; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box)[axis])) return box
  }
  return document.documentElement
}

/**
 * Follows which part of an element can be seen, whatever stands above it in the same scroller; how much of its width only
 * if `isWide`. `follow` looks for the scrollers anew, when the styles around the element have changed.
 */
export function useSeenPart(element: Ref<HTMLElement | undefined>, isWide = false) {
  // Until it stands on the page, half a screen. Who asks the window how high it is makes it lay out the page.
  const seen = shallowRef<SeenPart>({ top: 0, bottom: rpxToPx(halfScreen), left: 0, right: 0, below: 0 })
  let scrollers: { along: HTMLElement; across: HTMLElement } | undefined
  let sizes: ResizeObserver | undefined

  function look() {
    if (!element.value || !scrollers) return
    const along = scrollers.along.getBoundingClientRect()
    // Nothing of a covered page can be seen: it keeps what it had drawn.
    if (!along.height) return
    const box = element.value.getBoundingClientRect()
    const across = scrollers.across === scrollers.along ? along : scrollers.across.getBoundingClientRect()
    seen.value = {
      top: along.top - box.top,
      bottom: along.bottom - box.top,
      left: across.left - box.left,
      right: across.right - box.left,
      below: box.bottom - along.bottom,
    }
  }

  function leave() {
    sizes?.disconnect()
    scrollers?.along.removeEventListener('scroll', look)
    scrollers?.across.removeEventListener('scroll', look)
  }

  function follow() {
    leave()
    if (!element.value) return
    const along = scrollerOf(element.value, 'overflowY')
    scrollers = { along, across: isWide ? scrollerOf(element.value, 'overflowX') : along }
    sizes = new ResizeObserver(look)
    for (const scroller of new Set(Object.values(scrollers))) {
      scroller.addEventListener('scroll', look, { passive: true })
      sizes.observe(scroller)
    }
  }

  onMounted(follow)
  onBeforeUnmount(leave)
  return { seen, follow, scroller: () => scrollers?.along }
}
