import { theme } from '@/core/services'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

/** What the trees read of a tag or class, and of the type it belongs to. */
export interface Coded {
  code?: string
  name: string
  typeCode?: string
  type?: string
}

/** Tags of the six-phase plans, which only some editions keep. */
const sixPhases = 'VI-JYHZ'
export const keepsSixPhases = () => theme.version === 'qyr' || !!theme.showEducation

interface TagTree {
  /** The types whose tags may be given, in their order. */
  types: readonly Coded[]
  tags: readonly Coded[]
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
export const classTree = (types: readonly Coded[], classes: readonly Coded[]) =>
  groupsOf(types.filter(({ type }) => type === 'MANUAL'), classes)

/** Tags or classes under their types. */
export const groupsOf = (types: readonly Coded[], items: readonly Coded[]) =>
  types.map(({ code = '', name }): TagNode => ({
    key: code,
    name,
    children: items.filter(({ typeCode }) => typeCode === code).map(item => ({ key: item.code ?? '', name: item.name, code: item.code })),
  }))
