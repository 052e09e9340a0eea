import { onBeforeUnmount, ref } from 'vue'
import type { Direction } from '@/core/router/guards'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'

/** How recent a page change must be to animate the title, and how long the animation takes, in milliseconds. */
const fresh = 600
const lasts = 300

/** The direction in which the title moves while its page appears. */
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
  // Only the page's own header is animated, not one in a popup.
  Object.assign(window, { ROUTE_DIR: 'same', ROUTE_DIR_TS: 0 })
  if (Date.now() - ROUTE_DIR_TS < fresh) move(ROUTE_DIR)

  const off = bus.on('route-animate', ({ dir, to }) => to.id === page?.id && move(dir))
  onBeforeUnmount(() => {
    off()
    clearTimeout(timer)
  })
  return motion
}
