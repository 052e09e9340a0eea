import { applySchemes, pickSchemeItems } from '@/core/metadata/scope'
import { useModel, useModels } from '@/core/metadata/use-model'
import type { CodedRecord } from '@/core/records/config'
import type { CustomerClass } from '@/core/records/customer-class'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'

/** The fields of a customer, or of a record about a customer, that determine the customer's classes. */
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

function pickBadges(classes: readonly CustomerClass[], customer: ClassifiedCustomer, types?: readonly CodedRecord[]) {
  const codes = pickCodes(customer)
  const own = classes.filter(({ code }) => codes.includes(code))
  return types ? types.flatMap(type => own.filter(({ typeCode }) => typeCode === type.code)) : own
}

/** Class types by department. Cached, because every row of a list needs them. */
const typeCache = new WeakMap<object, { of: object; known: Map<string, CodedRecord[]> }>()

/**
 * Returns the types of customer classes that a department uses. The merchant assigns them to departments in "schemes". If no scheme of the
 * department contains class types, returns those of the default scheme; if the merchant has no schemes at all, returns all types.
 */
function getClassTypes(shopId: Id, departmentNo: string): CodedRecord[] {
  const { scheme, classifyType } = useModels(['scheme', 'classifyType']).value
  if (!scheme.length || !classifyType.length) return classifyType
  // Clears the cache if the class types have loaded after the scheme.
  if (typeCache.get(scheme)?.of !== classifyType) typeCache.set(scheme, { of: classifyType, known: new Map() })
  const { known } = typeCache.get(scheme)!
  const key = `${shopId} ${departmentNo}`
  if (!known.has(key)) {
    const scoped = applySchemes(Object.values(scheme), { classifyType }, { shops: [], departments: { [shopId]: [departmentNo] } })
    known.set(
      key,
      scoped.classifyType?.length ? scoped.classifyType : pickSchemeItems('classifyType', { defaultScheme: scoped.defaultScheme }),
    )
  }
  return known.get(key)!
}

/**
 * Returns a customer's classes; none until the merchant's configuration has loaded. Leaves out classes whose type the customer's department
 * doesn't use, unless `inScheme` is `false`.
 */
export function getBadges(customer: ClassifiedCustomer, classes = useModel('classify').value, inScheme = true) {
  const { shopId, departmentNo } = customer
  if (!inScheme || !shopId || !departmentNo) return pickBadges(classes, customer)
  return pickBadges(classes, customer, getClassTypes(shopId, departmentNo))
}

/**
 * Like `getBadges`, but loads the merchant's configuration first, for code that doesn't run again when it arrives. If the configuration
 * can't be loaded, returns the classes that are known.
 */
export async function loadBadges(customer: ClassifiedCustomer) {
  await metadata.get(['classify', 'classifyType', 'scheme']).catch(() => undefined)
  return getBadges(customer)
}
