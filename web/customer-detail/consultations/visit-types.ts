import type { Consultation } from '@/core/records/consultation'
import type { IconName } from '@/kit/icon/glyphs'

export const visitTypes: Record<NonNullable<Consultation['arriveStoreType']>, { name: string; icon: IconName }> = {
  FIRST_VISIT: { name: '初诊', icon: 'qyr-weworkchuzhen' },
  FURTHER_VISIT: { name: '复诊', icon: 'qyr-weworkfuzhen' },
  REEXAMINATION: { name: '复查', icon: 'qyr-weworkfucha' },
  INTRA_COURSE: { name: '疗程内', icon: 'qyr-weworkliaochengnei' },
  RE_CONSUMPTION: { name: '再消费', icon: 'qyr-weworkzaixiaofei' },
  OTHER: { name: '其他', icon: 'qyr-weworkqiT' },
}
