import { pickSchemeItems } from '@/core/metadata/scope'
import type { CodedRecord } from '@/core/records/config'
import type { CustomerClass } from '@/core/records/customer-class'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'

/** What of a customer, or of a record that speaks of one, decides on her badges. */
export interface ClassifiedCustomer {
  shopId?: Id
  departmentNo?: string
  stage?: string
  classifyCode?: string
  classifySubCode?: string
  classifyThdCode?: string
}

export const classFields = ['shopId', 'departmentNo', 'stage', 'classifyCode', 'classifySubCode', 'classifyThdCode'] as const

const pickCodes = ({ stage, classifyCode, classifySubCode, classifyThdCode }: ClassifiedCustomer) =>
  [stage, classifyCode, classifySubCode, classifyThdCode].filter(Boolean)

/** The classes a customer belongs to; with `types`, only those of the types, in their order. */
export function pickBadges(classes: readonly CustomerClass[], customer: ClassifiedCustomer, types?: readonly CodedRecord[]) {
  const codes = pickCodes(customer)
  const own = classes.filter(({ code }) => codes.includes(code))
  return types ? types.flatMap(type => own.filter(({ typeCode }) => typeCode === type.code)) : own
}

/** The badges that the customer's shop and department use; all she has, when they aren't known or don't matter. */
export async function readBadges(customer: ClassifiedCustomer, { classes, inScheme }: { classes?: CustomerClass[]; inScheme: boolean }) {
  const { shopId, departmentNo } = customer
  if (!pickCodes(customer).length) return []
  const all = classes ?? (await metadata.get(['classify'])).classify ?? []
  if (!inScheme || !shopId || !departmentNo) return pickBadges(all, customer)
  const scoped = await metadata.get(['classifyType'], { shops: [], departments: { [shopId]: [departmentNo] } })
  const types = scoped.classifyType?.length ? scoped.classifyType : pickSchemeItems('classifyType', { defaultScheme: scoped.defaultScheme })
  return pickBadges(all, customer, types)
}
