import { defineAsyncComponent, defineComponent, h, watch, type Component } from 'vue'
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

/** Takes back the layer that she has tapped for, unless it has come. */
let takeBack: (() => void) | undefined

/**
 * A sheet or dialog that is made when its `show` first turns true, so that it doesn't hold up the page it belongs to.
 * Its code comes when the phone has nothing better to do. Who taps for another one meanwhile gets that one alone.
 */
export function layerOnDemand<Layer extends Component>(load: () => Promise<{ default: Layer }>): Layer {
  /** Once it is there it is drawn at once, without a moment in which there is nothing. */
  let code: Layer | undefined
  const fetch = async () => {
    const module = await load()
    code = module.default
    return module
  }
  const Late = comesLate(fetch)
  const OnDemand = defineComponent({
    inheritAttrs: false,
    props: { show: Boolean },
    setup(props, { attrs, slots }) {
      let made: Component | undefined
      fetchLater(async () => code ?? fetch())
      const close = () => {
        if (props.show && !code) (attrs['onUpdate:show'] as ((show: false) => void) | undefined)?.(false)
      }
      // Once all are told: a page may show one in the place of another.
      const noteTap = (show: boolean) => {
        if (!show) return
        takeBack?.()
        takeBack = close
      }
      watch(() => props.show, noteTap, { flush: 'post' })
      return () => {
        if (props.show) made ??= code ?? Late
        return made ? h(made, { ...attrs, show: props.show }, slots) : null
      }
    },
  })
  return OnDemand as Component as Layer
}
