import { h, type Component } from 'vue'
import RefreshList from '../refresh-list/refresh-list.vue'
import { comesLate, fetchLater } from './layer-on-demand'

/** A part that a page shows later, such as its second tab, so that it doesn't hold up the first. */
export function partOnDemand<Part extends Component>(load: () => Promise<{ default: Part }>): Part {
  fetchLater(load)
  return comesLate(load, () => h(RefreshList, { state: 'loading', fixed: false })) as Component as Part
}
