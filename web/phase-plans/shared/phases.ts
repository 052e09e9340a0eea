/*
 * Turns a choice of phase tags into a tree for picking, a filter or a customer's new tags. These
 * three go through the same ordered list, so the phases follow that order, not the order of
 * choosing. Codes that the list lacks are dropped from the choice.
 */
import type { CodedRecord } from '@/core/records/config'
import type { PhaseCode } from '../records/phase-plan'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

export const phases: readonly { code: PhaseCode; name: string }[] = [
  { code: 'VI-PTQ', name: '铺垫期' },
  { code: 'VI-XSQ', name: '销售期' },
  { code: 'VI-XGGJQ', name: '效果跟进期' },
  { code: 'VI-WTQ', name: '问题期' },
  { code: 'VI-HDYJQ', name: '红灯预警期' },
  { code: 'VI-GDQ', name: '感动期' },
]
const isPhase = (code: unknown) => phases.some(phase => phase.code === code)

const pickerOrder: readonly PhaseCode[] = ['VI-XSQ', 'VI-PTQ', 'VI-GDQ', 'VI-XGGJQ', 'VI-WTQ', 'VI-HDYJQ']
/**
 * The `!` holds only while each code in `pickerOrder` is also in `phases`. A phase added to
 * `phases` alone would never be offered, and choosing all the others would then count as a filter
 * (6 % 7 is 6).
 */
const offeredPhases = pickerOrder.map(code => phases.find(phase => phase.code === code)!)

export const phaseTree = (chosen: readonly string[] = pickerOrder): TagNode[] => [
  {
    key: 'phases',
    name: '',
    children: offeredPhases.map(({ code, name }) => ({ key: code, name, code, selected: chosen.includes(code) })),
  },
]

/**
 * Returns the codes of the chosen phases, separated by commas, and their names as a label. If all or none are chosen, `codes` is
 * `undefined` and the label is `all`.
 */
export function phaseFilter(chosen: readonly string[], all = '全部') {
  const wanted = offeredPhases.filter(({ code }) => chosen.includes(code))
  // The remainder is 0 for none (0 % 6) and for all (6 % 6), but 2 for two phases.
  return wanted.length % phases.length
    ? { codes: wanted.map(({ code }) => code).join(), label: wanted.map(({ name }) => name).join('、') }
    : { codes: undefined, label: all }
}

export const namedPhases = (tags: readonly CodedRecord[], codes: readonly string[] = []) => tags.filter(({ code }) => codes.includes(code))

/**
 * A phase that the customer already has is kept only if `chosen` contains it.
 */
export const replacePhases = (tags: readonly { code: string; name: string }[], chosen: readonly string[]) => [
  ...tags.filter(({ code }) => !isPhase(code)).map(({ code, name }) => ({ code, name })),
  ...offeredPhases.filter(({ code }) => chosen.includes(code)),
]
