import { defineAsyncComponent, defineComponent, getCurrentInstance, h, watch, type Component } from 'vue'
import { message } from '@/core/services'
import { nextFrame, whenIdle } from '@/runtime/idle'
import { hasUnsavedInput } from '@/runtime/back'
import { isServerReachable, offerReload } from '@/runtime/load-page'
import { stack } from '@/runtime/stack'

const retryDelay = 3000
const firstLoadDelay = 1000

/**
 * Loads code that a page will need later. Waits until the page has appeared and the phone is idle. Ignores errors. Loads nothing while the
 * phone is offline, because many browsers never try again to load a file after its import has failed.
 */
export const loadWhenIdle = (load: () => Promise<unknown>) =>
  void setTimeout(() => whenIdle(() => void (navigator.onLine && load().catch(() => undefined))), firstLoadDelay)

/**
 * Creates a component whose code loads when the component is first rendered. If loading fails, tries again until it succeeds. Unless
 * `isSilent` is set, also shows a message if the server can't be reached; if it can, offers once to reload the app, but not while the user
 * has unsaved input.
 */
export function asyncComponent(load: () => Promise<{ default: Component }>, loadingComponent?: Component, isSilent = false) {
  let isOffered = isSilent
  return defineAsyncComponent({
    loader: load,
    loadingComponent,
    async onError(_, retry, __, attempts) {
      const isServerUp = !isOffered && (await isServerReachable())
      // Doesn't offer to reload the app while the user is typing, because reloading would discard the input. A later attempt makes the
      // offer.
      if (isServerUp && attempts > 1 && !stack.some(hasUnsavedInput)) {
        isOffered = true
        void offerReload()
      } else if (!isSilent && attempts === (isServerUp ? 2 : 1)) {
        message.error(isServerUp ? '加载失败，请先保存当前内容，再刷新应用' : '加载失败，请检查网络')
      }
      setTimeout(retry, isServerUp && attempts === 1 ? 0 : retryDelay)
    },
  })
}

/**
 * Creates a component that loads after the first frame of its page. If loading fails, shows no error, because the user isn't waiting for
 * the component.
 */
export const afterFirstFrame = (load: () => Promise<{ default: Component }>) =>
  asyncComponent(() => nextFrame().then(load), undefined, true)

/** Closes the layer that was opened last, if its code is still loading. `undefined` until a layer is opened. */
let closeLoading: (() => void) | undefined

/**
 * Creates a component for a sheet or dialog. Each time `show` becomes true, it is created anew, so that it never shows or sends anything
 * from an earlier opening, and needs no code that resets it. Its code loads when the phone is idle. If the user opens another layer while
 * this one is still loading, this one closes.
 */
export const layerOnDemand = <Layer extends Component>(load: () => Promise<{ default: Layer }>) => createLayer(load, opening => opening)

/**
 * Like `layerOnDemand`, but the component is created only once, which opens it faster. For layers that hold no state, or whose
 * state should still be there at the next opening.
 */
export const keptLayerOnDemand = <Layer extends Component>(load: () => Promise<{ default: Layer }>) => createLayer(load, () => 0)

/**
 * Creates a component that loads the code of a layer when the layer is opened, or earlier if the phone is idle. `keyOf` returns a key for
 * the number of openings so far; whenever the key changes, the layer is created anew.
 */
function createLayer<Layer extends Component>(load: () => Promise<{ default: Layer }>, keyOf: (openings: number) => number): Layer {
  /** The loaded component. It is rendered directly, because an async component would render nothing at first. */
  let loaded: Layer | undefined
  const loadLayer = async () => {
    const module = await load()
    loaded = module.default
    return module
  }
  const loadLayerWhenIdle = () => loadWhenIdle(async () => loaded ?? loadLayer())
  // Whether the layer is declared in a page's `setup`. Its code then loads with the page, even if the layer is behind `v-if`.
  const isOfPage = !!getCurrentInstance()
  if (isOfPage) loadLayerWhenIdle()
  const Async = asyncComponent(loadLayer)
  const OnDemand = defineComponent({
    inheritAttrs: false,
    props: { show: Boolean },
    setup(props, { attrs, slots }) {
      let layer: Component | undefined
      let openings = 0
      let wasOpen = false
      if (!isOfPage) loadLayerWhenIdle()
      const close = () => {
        if (props.show && !loaded) (attrs['onUpdate:show'] as ((show: false) => void) | undefined)?.(false)
      }
      const closeOtherLoading = (show: boolean) => {
        if (!show) return
        closeLoading?.()
        closeLoading = close
      }
      // Runs after the update ("post"), because a page may hide one layer and show another in the same update.
      watch(() => props.show, closeOtherLoading, { flush: 'post' })
      return () => {
        if (props.show) layer ??= loaded ?? Async
        if (props.show && !wasOpen) openings++
        wasOpen = props.show
        return layer ? h(layer, { key: keyOf(openings), ...attrs, show: props.show }, slots) : null
      }
    },
  })
  return OnDemand as Component as Layer
}
