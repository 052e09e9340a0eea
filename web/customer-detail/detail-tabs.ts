import { can, type Permission } from '@/core/metadata/permissions'
import { tabViews } from '@/dynamics'

/** Codes of the tabs. Page parameters and push notifications use the same codes. */
export const tabCodes = { overview: 0, assets: 1, records: 2, dynamics: 3, logs: 4, consultations: 5 }

export const recordViews = { purchases: 1, gifts: 2, consumption: 3, swaps: 4, cards: 5, debts: 6, points: 8, coupons: 9 }

export interface DetailPlace {
  tab: number
  view?: number
}

export interface TabView {
  text: string
  key: number
}

export interface DetailTab {
  code: number
  label: string
  permission?: Permission
  /** Views that the user can choose from by tapping the open tab again. */
  views?: TabView[]
}

const tabs: DetailTab[] = [
  { code: tabCodes.overview, label: '资料' },
  { code: tabCodes.assets, label: '资产' },
  { code: tabCodes.consultations, label: '咨询', permission: 'seeCustomerConsultations' },
  {
    code: tabCodes.records,
    label: '流水',
    permission: 'seeCustomerRecords',
    views: [
      { text: '购买记录', key: recordViews.purchases },
      { text: '赠送记录', key: recordViews.gifts },
      { text: '消耗记录', key: recordViews.consumption },
      { text: '退换记录', key: recordViews.swaps },
      { text: '会员卡记录', key: recordViews.cards },
      { text: '欠还款记录', key: recordViews.debts },
      { text: '积分记录', key: recordViews.points },
      { text: '优惠券记录', key: recordViews.coupons },
    ],
  },
  {
    code: tabCodes.dynamics,
    label: '动态',
    permission: 'seeCustomerDynamics',
    views: Object.entries(tabViews).map(([key, { text }]) => ({ text, key: Number(key) })),
  },
  { code: tabCodes.logs, label: '日志', permission: 'seeServiceLogs' },
]

export const visibleTabs = () => tabs.filter(({ permission }) => !permission || can(permission))
