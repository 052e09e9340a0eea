import { defineAsyncComponent, defineComponent, h, type Component } from 'vue'
import { whenIdle } from '@/runtime/idle'

const tryAgainAfter = 3000
const pageIsThere = 1000

/**
 * A sheet or dialog that is made when its `show` first turns true, so that it doesn't hold up the page it belongs to.
 * Its code comes when the phone has nothing better to do.
 */
export function layerOnDemand<Layer extends Component>(load: () => Promise<{ default: Layer }>): Layer {
  const Layer = defineAsyncComponent({
    loader: load as () => Promise<{ default: Component }>,
    onError: (_, retry) => setTimeout(retry, tryAgainAfter),
  })
  const OnDemand = defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      let isMade = false
      setTimeout(() => whenIdle(() => void load().catch(() => undefined)), pageIsThere)
      return () => {
        isMade ||= !!attrs.show
        return isMade ? h(Layer, attrs, slots) : null
      }
    },
  })
  return OnDemand as Component as Layer
}
