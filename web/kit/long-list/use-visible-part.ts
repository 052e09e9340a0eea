import { onBeforeUnmount, onMounted, shallowRef, type Ref } from 'vue'
import { rpxToPx } from '@/runtime/units'

/** The visible part of an element, in pixels from its upper left corner. */
export interface VisiblePart {
  top: number
  bottom: number
  left: number
  right: number
  /** Height of the hidden part below the visible one. */
  below: number
}

/** About half the height of a phone's screen, in rpx. Used until the height of the list is known. */
export const estimatedHalfScreen = 700

function findScroller(element: HTMLElement, axis: 'overflowX' | 'overflowY') {
  for (let box = element.parentElement; box; box = box.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(box)[axis])) return box
  }
  return document.documentElement
}

/**
 * Tracks which part of an element is visible while its ancestors scroll. The horizontal part is only tracked if `isWide`.
 * Call `trackScrollers` after a change of styles that makes another ancestor scroll.
 */
export function useVisiblePart(element: Ref<HTMLElement | undefined>, isWide = false) {
  // Assumes half a screen until the element is mounted, because reading the window's height would force a layout.
  const visible = shallowRef<VisiblePart>({ top: 0, bottom: rpxToPx(estimatedHalfScreen), left: 0, right: 0, below: 0 })
  let scrollers: { vertical: HTMLElement; horizontal: HTMLElement } | undefined
  let sizes: ResizeObserver | undefined

  function updateVisiblePart() {
    if (!element.value || !scrollers) return
    const vertical = scrollers.vertical.getBoundingClientRect()
    // While another page covers this one, the last visible part is kept.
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

  function stopTracking() {
    sizes?.disconnect()
    scrollers?.vertical.removeEventListener('scroll', updateVisiblePart)
    scrollers?.horizontal.removeEventListener('scroll', updateVisiblePart)
  }

  /**
   * Finds the ancestors that scroll, and updates `visible` whenever they scroll or change their size. The first update follows shortly
   * after the call.
   */
  function trackScrollers() {
    stopTracking()
    if (!element.value) return
    const vertical = findScroller(element.value, 'overflowY')
    scrollers = { vertical, horizontal: isWide ? findScroller(element.value, 'overflowX') : vertical }
    sizes = new ResizeObserver(updateVisiblePart)
    for (const scroller of new Set(Object.values(scrollers))) {
      scroller.addEventListener('scroll', updateVisiblePart, { passive: true })
      sizes.observe(scroller)
    }
  }

  onMounted(trackScrollers)
  onBeforeUnmount(stopTracking)
  return { visible, updateVisiblePart, trackScrollers, scroller: () => scrollers?.vertical }
}
