import type { Customer } from '../salon/records'

/**
 * Tags for the phases of a customer between two purchases. A customer's phases are among the tags, and their codes also in
 * `viTags`.
 */
export const phaseTags = [
  ['VI-PTQ', '铺垫期'],
  ['VI-XSQ', '销售期'],
  ['VI-XGGJQ', '效果跟进期'],
  ['VI-WTQ', '问题期'],
  ['VI-HDYJQ', '红灯预警期'],
  ['VI-GDQ', '感动期'],
].map(([code, name]) => ({ typeCode: 'VI-JYHZ', code, name }))

/** Replaces a customer's tags, including the phases. */
export function setTags(customer: Customer, tags: Customer['tags']) {
  customer.tags = tags.map(({ code, name }) => ({ code, name }))
  customer.viTags = phaseTags.filter(({ code }) => tags.some(tag => tag.code === code)).map(({ code }) => code)
}
