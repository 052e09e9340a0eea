import type { Consultation } from '@/core/records/consultation'
import type { IconName } from '@/kit/icon/icon-names'

export const visitTypes: Record<NonNullable<Consultation['arriveStoreType']>, { name: string; icon: IconName }> = {
  FIRST_VISIT: { name: '初诊', icon: 'stethoscope' },
  FURTHER_VISIT: { name: '复诊', icon: 'repeat' },
  REEXAMINATION: { name: '复查', icon: 'zoom-check' },
  INTRA_COURSE: { name: '疗程内', icon: 'progress-check' },
  RE_CONSUMPTION: { name: '再消费', icon: 'shopping-bag-plus' },
  OTHER: { name: '其他', icon: 'dots-circle-horizontal' },
}
