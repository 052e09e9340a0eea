import type { Customer } from '@/core/records/customer'
import type { ClassifyChange } from '@/core/records/customer-lists'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

export const classesOf = ({ classifyCode, classifySubCode, classifyThdCode }: Partial<Customer>) =>
  [classifyCode, classifySubCode, classifyThdCode].filter(code => !!code)

/** Returns the classes to add and to remove. The server stores one class of each type. */
export const classChange = (types: TagNode[], before: readonly unknown[], now: readonly unknown[]): ClassifyChange['classifys'] =>
  types.flatMap(({ key: type, children = [] }) =>
    children
      .filter(({ key }) => now.includes(key) || before.includes(key))
      .map(({ key }) => ({ classifyTypeCode: String(type), classifyCode: String(key), isClear: now.includes(key) ? 'N' : 'Y' })),
  )
