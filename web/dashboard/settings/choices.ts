import { isHeadOffice } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { theme } from '@/core/services'
import { eventTypesInUse } from '@/salon/follow-up-kinds/event-types'

/** Something that can be switched on and off. */
export interface Choice {
  key: string
  label: string
  hint?: string
}

/** The figures of the section "业绩". */
const kpiChoices: Choice[] = [
  { key: 'cash', label: '现金', hint: '顾客使用现金类支付方式购买项目' },
  { key: 'consume', label: '消耗', hint: '员工做手工服务时产生的项目消耗业绩' },
  { key: 'card', label: '划卡', hint: '顾客使用卡金支付购买项目' },
  { key: 'customerCount', label: '客数', hint: '员工服务的顾客数量' },
  { key: 'customerTimes', label: '客次', hint: '员工服务顾客的次数' },
  { key: 'customerDevelop', label: '拓客', hint: '首次到店开单的新客数量' },
  { key: 'customerHold', label: '留客', hint: '成为会员的新客数量' },
  { key: 'propertyCount', label: '项目数', hint: '员工所服务的项目总数' },
  { key: 'commissionFee', label: '提成', hint: '员工获得的销售提成：销售项目、卖品、开卡、充值' },
  { key: 'manualFee', label: '手工费', hint: '员工因服务项目而获得的手工费' },
  { key: 'goods', label: '卖品业绩', hint: '所有卖品的总销售业绩，包括现金、划卡金、划赠金、其他支付产生的业绩综合' },
  { key: 'totalConsumeKpi', label: '总耗业绩', hint: '消耗业绩和卖品业绩之和' },
  { key: 'workHours', label: '项目工时', hint: '员工所服务的项目工时数' },
]

/** Kinds of push notifications. */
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

/** Head office doesn't get these. */
const ofShops = ['customer', 'reservation', 'report']

export type ChoiceType = 'kpi' | 'event' | 'push'

/** The choices of a settings panel. */
export function listChoices(type: ChoiceType, { managerRole }: SignedInUser, { dashboardEvent }: DashboardConfig = {}): readonly Choice[] {
  if (type === 'kpi') return kpiChoices
  // The server doesn't know reviews as events for every user.
  if (type === 'event') return eventTypesInUse().filter(({ key }) => key !== 'ASSESSMENT' || (dashboardEvent && key in dashboardEvent))
  return pushChoices.filter(({ key }) =>
    !(isHeadOffice(managerRole) && ofShops.includes(key)) && (key !== 'vi_month_kpi' || theme.version === 'qyr'))
}
