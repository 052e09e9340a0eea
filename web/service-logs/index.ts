import { layerOnDemand } from '@/kit/layer/layer-on-demand'
import { partOnDemand } from '@/kit/layer/part-on-demand'

/** The parts of the service logs that other areas use. Components load when they are first shown. */
export type { JournalOpening } from './journal/opening'

/** A customer's service logs, and the form for new ones. */
export const JournalTab = partOnDemand(() => import('./journal/journal-tab.vue'))
/** Sheet to choose one of a customer's visits. */
export const VisitPicker = layerOnDemand(() => import('./log-pickers/visit-picker.vue'))
/** Service logs as cards, which the page has loaded. */
export const LogCards = partOnDemand(() => import('./log-card/log-cards.vue'))
