import type { PlanLine } from '@/core/records/phase-plan'

/** Returns whether a customer has a plan. Submitted plans also contain customers without one. */
export const hasPlan = ({ customerTimesKpi, cashKpi, serviceKpi, ext, serviceExt, purpose, helper, remark }: PlanLine) =>
  !!(customerTimesKpi?.target || cashKpi?.target || serviceKpi?.target || ext?.length || serviceExt?.length || purpose || helper || remark)
