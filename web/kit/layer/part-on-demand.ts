import { defineComponent, h, type Component } from 'vue'
import RefreshList from '../refresh-list/refresh-list.vue'
import { asyncComponent, loadWhenIdle } from './layer-on-demand'

/**
 * Creates a component for a part that a page shows later, such as its second tab. The part's code loads when the phone is idle. If the part
 * is needed earlier, a loading state is shown until the code has loaded. If loading fails, it is tried again every three seconds.
 */
export function partOnDemand<Part extends Component>(load: () => Promise<{ default: Part }>): Part {
  const Async = asyncComponent(load, () => h(RefreshList, { state: 'loading', fixed: false }))
  /** The loaded component. It is rendered directly, because an async component would show its loading state at first. */
  let loaded: Part | undefined
  loadWhenIdle(async () => (loaded = (await load()).default))
  const OnDemand = defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      const part = loaded ?? Async
      return () => h(part, attrs, slots)
    },
  })
  return OnDemand as Component as Part
}
