import { isHeadOffice } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { theme } from '@/core/services'
import { getUsedEventTypes } from '@/salon/follow-up-kinds/event-types'
import { kpiTypes } from '@/salon/kpi/kpi-types'

export interface Choice {
  key: string
  label: string
  hint?: string
}

const kpiChoices = kpiTypes.map(({ key, name, explanation, shortExplanation = explanation }): Choice => ({
  key,
  label: name,
  hint: shortExplanation,
}))

const pushChoices: Choice[] = [
  { key: 'kpi', label: '业绩目标提醒', hint: '推送目标被设定或者修改的提醒，并在月中、月末分别推送目标的完成情况' },
  { key: 'todo', label: '待办事项提醒', hint: '推送今日未完成待办事项的提醒' },
  { key: 'customer', label: '顾客分配提醒', hint: '推送有新分配的顾客的提醒' },
  { key: 'reservation', label: '预约提醒', hint: '推送预约成功、预约变更、预约取消、预约到期的提醒' },
  { key: 'profit', label: '收益提醒', hint: '推送新的收益到账提醒' },
  { key: 'report', label: '汇报提醒', hint: '推送汇报的提交和批注情况' },
  { key: 'invitor', label: '邀客提醒', hint: '推送有礼品分配、礼品领取和礼品分享的提醒' },
  { key: 'approval', label: '审批提醒', hint: '推送新的审批待办提醒' },
  { key: 'kpi_detail', label: '员工目标提醒', hint: '推送员工目标完成情况提醒' },
  { key: 'customer_log_remind', label: '工作审计提醒', hint: '推送日志批注、填写日志的提醒' },
  { key: 'vi_month_kpi', label: '教育审批', hint: '教育审批的提醒' },
  { key: 'stock', label: '库存提醒', hint: '推送有门店要货、产品过期的提醒' },
  { key: 'recommender', label: '系统提醒', hint: '推送系统通知相关内容' },
]

const shopPushKeys = ['customer', 'reservation', 'report']

export type ChoiceType = 'kpi' | 'event' | 'push'

/** Returns the options of a settings sheet. Reviews ("ASSESSMENT") are only included if the user's settings on the server contain them. */
export function listChoices(type: ChoiceType, { managerRole }: SignedInUser, { dashboardEvent }: DashboardConfig = {}): readonly Choice[] {
  if (type === 'kpi') return kpiChoices
  if (type === 'event') return getUsedEventTypes().filter(({ key }) => key !== 'ASSESSMENT' || (dashboardEvent && key in dashboardEvent))
  return pushChoices.filter(
    ({ key }) => !(isHeadOffice(managerRole) && shopPushKeys.includes(key)) && (key !== 'vi_month_kpi' || theme.version === 'qyr'),
  )
}
