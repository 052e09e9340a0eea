import { defineAsyncComponent, defineComponent, h, type Component } from 'vue'
import { whenIdle } from '@/runtime/idle'

const tryAgainAfter = 3000
const pageIsThere = 1000

/** Code that a page will need later comes when the phone has nothing better to do. */
export const fetchLater = (load: () => Promise<unknown>) =>
  void setTimeout(() => whenIdle(() => void load().catch(() => undefined)), pageIsThere)

/** A component whose code is asked for until it comes. */
export const comesLate = (load: () => Promise<{ default: Component }>, loadingComponent?: Component) =>
  defineAsyncComponent({ loader: load, loadingComponent, onError: (_, retry) => setTimeout(retry, tryAgainAfter) })

/**
 * A sheet or dialog that is made when its `show` first turns true, so that it doesn't hold up the page it belongs to.
 * Its code comes when the phone has nothing better to do.
 */
export function layerOnDemand<Layer extends Component>(load: () => Promise<{ default: Layer }>): Layer {
  const Layer = comesLate(load)
  const OnDemand = defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      let isMade = false
      fetchLater(load)
      return () => {
        isMade ||= !!attrs.show
        return isMade ? h(Layer, attrs, slots) : null
      }
    },
  })
  return OnDemand as Component as Layer
}
