import type { CodedRecord } from '@/core/records/config'
import { theme } from '@/core/services'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

/** Code of the tag type that contains the customer tags for six-phase plans. Only some editions have these plans. */
const sixPhases = 'VI-JYHZ'
export const hasSixPhases = () => theme.version === 'qyr' || !!theme.showEducation

interface TagTree {
  types: readonly CodedRecord[]
  tags: readonly CodedRecord[]
  phasesName?: string
}

/**
 * Returns tags by type for a `tree-picker`. In editions with six-phase plans, the tags for these plans come first, unless `types` already
 * contains their type.
 */
export function createTagTree({ types, tags, phasesName = '顾客六期标签' }: TagTree): TagNode[] {
  const hasPhases = types.some(({ code, typeCode }) => code === sixPhases || typeCode === sixPhases)
  const groups = hasSixPhases() && !hasPhases ? [{ code: sixPhases, name: phasesName }, ...types] : types
  return groupByType(groups, tags)
}

/** Returns the classes that employees can give to customers, grouped by type. Leaves out classes that only the system assigns. */
export const createClassTree = (types: readonly CodedRecord[], classes: readonly CodedRecord[]) =>
  groupByType(
    types.filter(({ type }) => type === 'MANUAL'),
    classes,
  )

export const groupByType = (types: readonly CodedRecord[], items: readonly CodedRecord[]): TagNode[] =>
  types.map(({ code, name }) => ({
    key: code,
    name,
    children: items.filter(({ typeCode }) => typeCode === code).map(item => ({ key: item.code, name: item.name, code: item.code })),
  }))
