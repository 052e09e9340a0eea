import { onBeforeUnmount, ref } from 'vue'
import type { Direction } from '@/core/router/guards'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'

/** The title is only animated if its page was opened less than this number of milliseconds ago. */
const maxAge = 600
const duration = 300

/**
 * Returns a ref with the direction in which a page's title moves when the page opens or the user returns to it. After 300 ms, the
 * direction is "same": the title doesn't move. The title of a popup doesn't move when the popup opens.
 */
export function useTitleMotion() {
  const motion = ref<Direction>('same')
  const page = usePageLife()?.page
  let timer: ReturnType<typeof setTimeout> | undefined

  function animateTitle(direction: Direction) {
    clearTimeout(timer)
    motion.value = direction
    timer = setTimeout(() => (motion.value = 'same'), duration)
  }

  const { ROUTE_DIR = 'same', ROUTE_DIR_TS = 0 } = window
  // Resets the direction, so that only the header of the page is animated, and not a header in a popup that opens on it.
  Object.assign(window, { ROUTE_DIR: 'same', ROUTE_DIR_TS: 0 })
  // eslint-disable-next-line no-restricted-syntax -- `ROUTE_DIR_TS` is a time of the phone's clock.
  if (Date.now() - ROUTE_DIR_TS < maxAge) animateTitle(ROUTE_DIR)

  const off = bus.on('route-animate', ({ dir, to }) => to.id === page?.id && animateTitle(dir))
  onBeforeUnmount(() => {
    off()
    clearTimeout(timer)
  })
  return motion
}
