import { defineComponent, h, type Component } from 'vue'
import RefreshList from '../refresh-list/refresh-list.vue'
import { comesLate, fetchLater } from './layer-on-demand'

/** A part that a page shows later, such as its second tab, so that it doesn't hold up the first. */
export function partOnDemand<Part extends Component>(load: () => Promise<{ default: Part }>): Part {
  const Late = comesLate(load, () => h(RefreshList, { state: 'loading', fixed: false }))
  /** Once its code is there it is drawn at once, without a moment in which it loads. */
  let code: Part | undefined
  fetchLater(async () => (code = (await load()).default))
  const OnDemand = defineComponent({
    inheritAttrs: false,
    setup(_, { attrs, slots }) {
      const part = code ?? Late
      return () => h(part, attrs, slots)
    },
  })
  return OnDemand as Component as Part
}
