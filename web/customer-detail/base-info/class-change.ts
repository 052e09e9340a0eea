import type { Customer } from '@/core/records/customer'
import type { ClassifyChange } from '@/core/records/customer-lists'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

export const classesOf = ({ classifyCode, classifySubCode, classifyThdCode }: Partial<Customer>) =>
  [classifyCode, classifySubCode, classifyThdCode].filter(code => !!code)

/** What she is given, and what is taken from her. Each type has a field of its own at the server, where one replaces another. */
export const classChange = (types: TagNode[], before: readonly unknown[], now: readonly unknown[]): ClassifyChange['classifys'] =>
  types.flatMap(({ key: type, children = [] }) =>
    children
      .filter(({ key }) => now.includes(key) || before.includes(key))
      .map(({ key }) => ({ classifyTypeCode: String(type), classifyCode: String(key), isClear: now.includes(key) ? 'N' : 'Y' })),
  )
