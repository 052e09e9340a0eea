import type { CodedRecord } from '@/core/records/config'
import type { PhaseCode } from '@/core/records/phase-plan'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

/** The phases between two purchases, in their order. */
export const phases: readonly { code: PhaseCode; name: string }[] = [
  { code: 'VI-PTQ', name: '铺垫期' },
  { code: 'VI-XSQ', name: '销售期' },
  { code: 'VI-XGGJQ', name: '效果跟进期' },
  { code: 'VI-WTQ', name: '问题期' },
  { code: 'VI-HDYJQ', name: '红灯预警期' },
  { code: 'VI-GDQ', name: '感动期' },
]
const isPhase = (code: unknown) => phases.some(phase => phase.code === code)

/** The order in which phases are offered to choose from. */
const offered: readonly PhaseCode[] = ['VI-XSQ', 'VI-PTQ', 'VI-GDQ', 'VI-XGGJQ', 'VI-WTQ', 'VI-HDYJQ']
const offeredPhases = offered.map(code => phases.find(phase => phase.code === code)!)

/** The phases for a `tree-picker`: one group without a name. */
export const phaseTree = (chosen: readonly string[] = offered): TagNode[] => [
  { key: 'phases', name: '', children: offeredPhases.map(({ code, name }) => ({ key: code, name, code, selected: chosen.includes(code) })) },
]

/** Returns the filter and its label for phases chosen in a `tree-picker`. All and none don't filter. */
export function phaseFilter(chosen: readonly string[], all = '全部') {
  const wanted = offeredPhases.filter(({ code }) => chosen.includes(code))
  return wanted.length % phases.length
    ? { codes: wanted.map(({ code }) => code).join(), label: wanted.map(({ name }) => name).join('、') }
    : { codes: undefined, label: all }
}

/** Returns a customer's phases under the names that the merchant has given them. */
export const namedPhases = (tags: readonly CodedRecord[], codes: readonly string[] = []) => tags.filter(({ code }) => codes.includes(code))

/** Returns a customer's tags with other phases. All other tags stay. */
export const replacePhases = (tags: readonly { code: string; name: string }[], chosen: readonly string[]) => [
  ...tags.filter(({ code }) => !isPhase(code)).map(({ code, name }) => ({ code, name })),
  ...offeredPhases.filter(({ code }) => chosen.includes(code)),
]
