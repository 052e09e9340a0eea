import { layerOnDemand } from '@/kit/layer/layer-on-demand'
import { partOnDemand } from '@/kit/layer/part-on-demand'

/** What other areas use of the service logs. Components load when they are first shown. */
export type { JournalOpening } from './journal/opening'

/** All that was written about a customer, and the way to write more. */
export const JournalTab = partOnDemand(() => import('./journal/journal-tab.vue'))
/** Chooses one of a customer's visits. */
export const VisitPicker = layerOnDemand(() => import('./log-pickers/visit-picker.vue'))
