import { useModel } from '@/core/metadata/use-model'
import type { EventType } from '@/core/records/event'
import type { IconName } from '@/kit/icon/icon-names'

interface EventTypeInfo {
  type: EventType
  /** The kind's name in the setting `dashboardEvent`, with which users show or hide it on the home page. */
  key: string
  label: string
  /** The kind's number in the link from the home page to the event page. */
  module: string
  icon: IconName
  /** The kind's name in the response of `getEventCount`, in the fields `${counts}Count` and `${counts}NewCount`. */
  counts: string
}

/**
 * The kinds of customer events, in the order of the home page. The home page only loads this table. The texts and rules of each
 * kind are in a file of their own, listed in `event-kinds.ts`.
 */
export const eventTypes: readonly EventTypeInfo[] = [
  {
    type: 'SERVICE',
    key: 'SERVICE_WARN',
    label: '长时间未到店',
    module: '1',
    icon: 'hourglass',
    counts: 'longTimeAction',
  },
  { type: 'BIRTH', key: 'BIRTH', label: '最近过生日', module: '2', icon: 'cake', counts: 'birthAction' },
  { type: 'RIGHTS', key: 'SYQYD', label: '剩余权益低', module: '3', icon: 'ticket', counts: 'rightsAction' },
  { type: 'RIGHTS_REMIND', key: 'RIGHTS_REMIND', label: '权益即将到期', module: '4', icon: 'ticket', counts: 'rightsRemind' },
  { type: 'ASSESSMENT', key: 'ASSESSMENT', label: '服务评价回访', module: '5', icon: 'ticket', counts: 'assessment' },
  {
    type: 'GRADE_REMIND',
    key: 'GRADE_REMIND',
    label: '会员等级到期提醒',
    module: '6',
    icon: 'crown',
    counts: 'gradeRemind',
  },
]

export function getUsedEventTypes() {
  const hasGrades = useModel('customerGlobalConfig').value[0]?.customerGrade?.isEnable !== 'N'
  return eventTypes.filter(({ type }) => type !== 'GRADE_REMIND' || hasGrades)
}
