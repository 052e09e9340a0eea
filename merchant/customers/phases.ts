import type { Customer } from '../salon/records'

const createPhaseTag = (code: string, name: string) => ({ typeCode: 'VI-JYHZ', code, name })

/**
 * Tags for the phases that customers go through between two purchases. A customer's phase is stored as one of the tags, and its code
 * also in `viTags`.
 */
export const phaseTags = [
  createPhaseTag('VI-PTQ', '铺垫期'),
  createPhaseTag('VI-XSQ', '销售期'),
  createPhaseTag('VI-XGGJQ', '效果跟进期'),
  createPhaseTag('VI-WTQ', '问题期'),
  createPhaseTag('VI-HDYJQ', '红灯预警期'),
  createPhaseTag('VI-GDQ', '感动期'),
]

/** Replaces all tags of a customer. Also replaces the customer's phases, because phases are tags. */
export function setTags(customer: Customer, tags: Customer['tags']) {
  customer.tags = tags.map(({ code, name }) => ({ code, name }))
  customer.viTags = phaseTags.filter(({ code }) => tags.some(tag => tag.code === code)).map(({ code }) => code)
}
