import type { Customer } from '@/core/records/customer'
import type { ClassifyChange } from '@/core/records/customer-lists'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

export const listClasses = ({ classifyCode, classifySubCode, classifyThdCode }: Partial<Customer>) =>
  [classifyCode, classifySubCode, classifyThdCode].flatMap(code => code || [])

/** Returns the changes that turn the classes `before` into the classes `now`. The server stores one class for each type. */
export const listClassChanges = (types: TagNode[], before: readonly unknown[], now: readonly unknown[]): ClassifyChange['classifys'] =>
  types.flatMap(({ key: type, children = [] }) =>
    children
      .filter(({ key }) => now.includes(key) || before.includes(key))
      .map(({ key }) => ({ classifyTypeCode: String(type), classifyCode: String(key), isClear: now.includes(key) ? 'N' : 'Y' })),
  )
