import { metadata } from '@/core/services'

/** What the system notices about customers, by all the names it has: on the home page, in the answers, on the event page. */
export const eventKinds = [
  { key: 'SERVICE_WARN', label: '长时间未到店', module: '1', icon: 'qyr-weworkchangshijianweidaodian', counts: 'longTimeAction' },
  { key: 'BIRTH', label: '最近过生日', module: '2', icon: 'qyr-weworkshengri1', counts: 'birthAction' },
  { key: 'SYQYD', label: '剩余权益低', module: '3', icon: 'qyr-weworkquanyi', counts: 'rightsAction' },
  { key: 'RIGHTS_REMIND', label: '权益即将到期', module: '4', icon: 'qyr-weworkquanyi', counts: 'rightsRemind' },
  { key: 'ASSESSMENT', label: '服务评价回访', module: '5', icon: 'qyr-weworkquanyi', counts: 'assessment' },
  { key: 'GRADE_REMIND', label: '会员等级到期提醒', module: '6', icon: 'case_iconhuiyuanquanyi', counts: 'gradeRemind' },
] as const

/** Grades that end are nothing to a merchant without grades. */
export const isKindInUse = ({ key }: { key: string }) =>
  key !== 'GRADE_REMIND' || metadata.metadata.customerGlobalConfig?.[0]?.customerGrade?.isEnable !== 'N'

export interface EventTile {
  key: string
  label: string
  count: number
  icon: string
  redDot: boolean
  module: string
}

export const buildTiles = (counts: Record<string, number | undefined>): EventTile[] =>
  eventKinds.map(({ counts: name, ...kind }) => {
    const count = counts[`${name}Count`] ?? 0
    // Of grades that end there is no count of new ones: all of them matter.
    return { ...kind, count, redDot: !!(name === 'gradeRemind' ? count : counts[`${name}NewCount`]) }
  })
