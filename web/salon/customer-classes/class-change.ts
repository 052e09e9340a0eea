import type { Customer } from '@/core/records/customer'
import type { ClassifyChange } from '@/core/records/customer-lists'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

export const listClasses = ({ classifyCode, classifySubCode, classifyThdCode }: Partial<Customer>) =>
  [classifyCode, classifySubCode, classifyThdCode].flatMap(code => code || [])

/**
 * Returns a request's changes for the classes that the user has `touched`: added if they are in `now`, otherwise removed. Other classes
 * aren't sent, because a colleague may have changed them.
 */
export const listClassChanges = (types: TagNode[], touched: Set<string>, now: readonly unknown[]): ClassifyChange['classifys'] =>
  types.flatMap(({ key: type, children = [] }) =>
    children
      .filter(({ key }) => touched.has(String(key)))
      .map(({ key }) => ({ classifyTypeCode: String(type), classifyCode: String(key), isClear: now.includes(key) ? 'N' : 'Y' })),
  )
