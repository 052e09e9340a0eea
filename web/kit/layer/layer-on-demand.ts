import { defineAsyncComponent, defineComponent, h, type Component } from 'vue'
import { nextFrame, whenIdle } from '@/runtime/idle'

const tryAgainAfter = 3000
const pageIsThere = 1000

/** Code that a page will need later comes when the phone has nothing better to do. */
export const fetchLater = (load: () => Promise<unknown>) =>
  void setTimeout(() => whenIdle(() => void load().catch(() => undefined)), pageIsThere)

/** A component whose code is asked for until it comes. */
export const comesLate = (load: () => Promise<{ default: Component }>, loadingComponent?: Component) =>
  defineAsyncComponent({ loader: load, loadingComponent, onError: (_, retry) => setTimeout(retry, tryAgainAfter) })

/** A part that the first frame of its page can do without. */
export const comesNext = (load: () => Promise<{ default: Component }>) => comesLate(() => nextFrame().then(load))

/**
 * A sheet or dialog that is made when its `show` first turns true, so that it doesn't hold up the page it belongs to.
 * Its code comes when the phone has nothing better to do.
 */
export function layerOnDemand<Layer extends Component>(load: () => Promise<{ default: Layer }>): Layer {
  const Late = comesLate(load)
  /** Once its code is there it is drawn at once, without a moment in which there is nothing. */
  let code: Layer | undefined
  const OnDemand = defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      let made: Component | undefined
      fetchLater(async () => (code ??= (await load()).default))
      return () => {
        if (attrs.show) made ??= code ?? Late
        return made ? h(made, attrs, slots) : null
      }
    },
  })
  return OnDemand as Component as Layer
}
