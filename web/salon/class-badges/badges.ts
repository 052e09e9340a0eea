import { applySchemes, pickSchemeItems } from '@/core/metadata/scope'
import { useModel, useModels } from '@/core/metadata/use-model'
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

const pickCodes = ({ stage, classifyCode, classifySubCode, classifyThdCode }: ClassifiedCustomer) =>
  [stage, classifyCode, classifySubCode, classifyThdCode].filter(Boolean)

/** The classes a customer belongs to; with `types`, only those of the types, in their order. */
function pickBadges(classes: readonly CustomerClass[], customer: ClassifiedCustomer, types?: readonly CodedRecord[]) {
  const codes = pickCodes(customer)
  const own = classes.filter(({ code }) => codes.includes(code))
  return types ? types.flatMap(type => own.filter(({ typeCode }) => typeCode === type.code)) : own
}

/** The types of classes that departments use, of all types there are: the rows of a list ask for the same ones again and again. */
const reckoned = new WeakMap<object, { of: object; known: Map<string, CodedRecord[]> }>()

function typesFor(shopId: Id, departmentNo: string): CodedRecord[] {
  const { scheme, classifyType } = useModels(['scheme', 'classifyType']).value
  if (!scheme.length || !classifyType.length) return classifyType
  // The types may come after the rules that choose among them.
  if (reckoned.get(scheme)?.of !== classifyType) reckoned.set(scheme, { of: classifyType, known: new Map() })
  const { known } = reckoned.get(scheme)!
  const key = `${shopId} ${departmentNo}`
  if (!known.has(key)) {
    const scoped = applySchemes(Object.values(scheme), { classifyType }, { shops: [], departments: { [shopId]: [departmentNo] } })
    known.set(key, scoped.classifyType?.length ? scoped.classifyType : pickSchemeItems('classifyType', { defaultScheme: scoped.defaultScheme }))
  }
  return known.get(key)!
}

/** The badges that the customer's shop and department use; all she has, when they aren't known or don't matter. */
export function badgesOf(customer: ClassifiedCustomer, classes = useModel('classify').value, inScheme = true) {
  const { shopId, departmentNo } = customer
  if (!inScheme || !shopId || !departmentNo) return pickBadges(classes, customer)
  return pickBadges(classes, customer, typesFor(shopId, departmentNo))
}

/** The same for code that isn't reactive: it waits for the classes. */
export async function readBadges(customer: ClassifiedCustomer) {
  await metadata.get(['classify', 'classifyType', 'scheme']).catch(() => undefined)
  return badgesOf(customer)
}
