import type { PlanLine } from '../records/phase-plan'

/** Whether anything is planned for a customer. Submitted plans also contain customers for whom nothing is planned. */
export const hasPlan = ({ customerTimesKpi, cashKpi, serviceKpi, ext, serviceExt, purpose, helper, remark }: PlanLine) =>
  !!(customerTimesKpi?.target || cashKpi?.target || serviceKpi?.target || ext?.length || serviceExt?.length || purpose || helper || remark)
