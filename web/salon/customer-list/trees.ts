import type { CodedRecord } from '@/core/records/config'
import { theme } from '@/core/services'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

/** Tags of the six-phase plans, which only some editions keep. */
const sixPhases = 'VI-JYHZ'
export const keepsSixPhases = () => theme.version === 'qyr' || !!theme.showEducation

interface TagTree {
  /** The types whose tags may be given, in their order. */
  types: readonly CodedRecord[]
  tags: readonly CodedRecord[]
  /** What the group of the six phases is called here. */
  phasesName?: string
}

/** Tags under their types, for a `tree-picker`. A tag's key is its code. */
export function tagTree({ types, tags, phasesName = '顾客六期标签' }: TagTree): TagNode[] {
  const hasPhases = types.some(({ code, typeCode }) => code === sixPhases || typeCode === sixPhases)
  const groups = keepsSixPhases() && !hasPhases ? [{ code: sixPhases, name: phasesName }, ...types] : types
  return groupsOf(groups, tags)
}

/** Classes that staff may give, under their types. */
export const classTree = (types: readonly CodedRecord[], classes: readonly CodedRecord[]) =>
  groupsOf(types.filter(({ type }) => type === 'MANUAL'), classes)

/** Tags or classes under their types. */
export const groupsOf = (types: readonly CodedRecord[], items: readonly CodedRecord[]) =>
  types.map(({ code, name }): TagNode => ({
    key: code,
    name,
    children: items.filter(({ typeCode }) => typeCode === code).map(item => ({ key: item.code, name: item.name, code: item.code })),
  }))
