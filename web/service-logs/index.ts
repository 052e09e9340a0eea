import { layerOnDemand } from '@/kit/layer/layer-on-demand'
import { partOnDemand } from '@/kit/layer/part-on-demand'

export type { JournalOpening } from './journal/opening'

/** Tab with a customer's service logs, and the form for new ones. */
export const JournalTab = partOnDemand(() => import('./journal/journal-tab.vue'))
/** Sheet from which the user chooses one of a customer's visits. */
export const VisitPicker = layerOnDemand(() => import('./log-pickers/visit-picker.vue'))
/** Shows service logs, which the page has loaded, as cards. */
export const LogCards = partOnDemand(() => import('./log-card/log-cards.vue'))
