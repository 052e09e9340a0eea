import type { Customer } from '@/core/records/customer'
import type { ClassifyChange } from '@/core/records/customer-lists'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

export const listClasses = ({ classifyCode, classifySubCode, classifyThdCode }: Partial<Customer>) =>
  [classifyCode, classifySubCode, classifyThdCode].flatMap(code => code || [])

/** Returns the classes that the user has added or removed. The others aren't sent, because a colleague may have changed them. */
export const listClassChanges = (types: TagNode[], before: readonly unknown[], now: readonly unknown[]): ClassifyChange['classifys'] =>
  types.flatMap(({ key: type, children = [] }) =>
    children
      .filter(({ key }) => now.includes(key) !== before.includes(key))
      .map(({ key }) => ({ classifyTypeCode: String(type), classifyCode: String(key), isClear: now.includes(key) ? 'N' : 'Y' })),
  )
