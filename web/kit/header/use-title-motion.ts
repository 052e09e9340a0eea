import { onBeforeUnmount, ref } from 'vue'
import type { Direction } from '@/core/router/guards'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'

/** How fresh a page change must be for a header that comes with it, and how long the motion lasts, in milliseconds. */
const fresh = 600
const lasts = 300

/** The direction in which the title moves just now, because the page it belongs to has come into view. */
export function useTitleMotion() {
  const motion = ref<Direction>('same')
  const page = usePageLife()?.page
  let timer: ReturnType<typeof setTimeout> | undefined

  function move(direction: Direction) {
    clearTimeout(timer)
    motion.value = direction
    timer = setTimeout(() => (motion.value = 'same'), lasts)
  }

  const { ROUTE_DIR = 'same', ROUTE_DIR_TS = 0 } = window
  // Only the page's own header moves, not one in a popup that opens on it later.
  Object.assign(window, { ROUTE_DIR: 'same', ROUTE_DIR_TS: 0 })
  if (Date.now() - ROUTE_DIR_TS < fresh) move(ROUTE_DIR)

  const off = bus.on('route-animate', ({ dir, to }) => to.id === page?.id && move(dir))
  onBeforeUnmount(() => {
    off()
    clearTimeout(timer)
  })
  return motion
}
