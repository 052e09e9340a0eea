import { onBeforeUnmount, onMounted, shallowRef, type Ref } from 'vue'
import { rpxToPx } from '@/runtime/units'

/** The visible part of an element, in pixels from its upper left corner. */
export interface VisiblePart {
  top: number
  bottom: number
  left: number
  right: number
  /** The height of the hidden part below. */
  below: number
}

/** In rpx. */
export const halfScreen = 700

/** The nearest ancestor that scrolls in a direction. */
function findScroller(element: HTMLElement, axis: 'overflowX' | 'overflowY') {
  for (let box = element.parentElement; box; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box)[axis])) return box
  }
  return document.documentElement
}

/**
 * Tracks the visible part of an element inside its scrollers; horizontally only if `isWide`. Call `follow` after changes of
 * styles that affect what scrolls.
 */
export function useVisiblePart(element: Ref<HTMLElement | undefined>, isWide = false) {
  // Half a screen until the element is mounted. Reading the window's height would cause a layout.
  const visible = shallowRef<VisiblePart>({ top: 0, bottom: rpxToPx(halfScreen), left: 0, right: 0, below: 0 })
  let scrollers: { vertical: HTMLElement; horizontal: HTMLElement } | undefined
  let sizes: ResizeObserver | undefined

  function measure() {
    if (!element.value || !scrollers) return
    const vertical = scrollers.vertical.getBoundingClientRect()
    // A covered page has no visible part and keeps its last one.
    if (!vertical.height) return
    const box = element.value.getBoundingClientRect()
    const horizontal = scrollers.horizontal === scrollers.vertical ? vertical : scrollers.horizontal.getBoundingClientRect()
    visible.value = {
      top: vertical.top - box.top,
      bottom: vertical.bottom - box.top,
      left: horizontal.left - box.left,
      right: horizontal.right - box.left,
      below: box.bottom - vertical.bottom,
    }
  }

  function stop() {
    sizes?.disconnect()
    scrollers?.vertical.removeEventListener('scroll', measure)
    scrollers?.horizontal.removeEventListener('scroll', measure)
  }

  function follow() {
    stop()
    if (!element.value) return
    const vertical = findScroller(element.value, 'overflowY')
    scrollers = { vertical, horizontal: isWide ? findScroller(element.value, 'overflowX') : vertical }
    sizes = new ResizeObserver(measure)
    for (const scroller of new Set(Object.values(scrollers))) {
      scroller.addEventListener('scroll', measure, { passive: true })
      sizes.observe(scroller)
    }
  }

  onMounted(follow)
  onBeforeUnmount(stop)
  return { visible, follow, scroller: () => scrollers?.vertical }
}
