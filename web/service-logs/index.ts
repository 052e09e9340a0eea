import { layerOnDemand } from '@/kit/layer/layer-on-demand'
import { partOnDemand } from '@/kit/layer/part-on-demand'

export { auditParams } from './pages'
export type { JournalOpening } from './customer-tab/opening'

export const JournalTab = partOnDemand(() => import('./customer-tab/journal-tab.vue'))
export const VisitPicker = layerOnDemand(() => import('./log-pickers/visit-picker.vue'))
export const LogCards = partOnDemand(() => import('./log-card/log-cards.vue'))
