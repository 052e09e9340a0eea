import { can, type Permission } from '@/core/metadata/permissions'
import { tabViews } from '@/dynamics'

/** A tab of a customer's page, and the view that it shows. Page parameters and push notifications use the same codes for tabs. */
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
  { code: 0, label: '资料' },
  { code: 1, label: '资产' },
  { code: 5, label: '咨询', permission: 'seeCustomerConsultations' },
  {
    code: 2,
    label: '流水',
    permission: 'seeCustomerRecords',
    views: [
      { text: '购买记录', key: 1 },
      { text: '赠送记录', key: 2 },
      { text: '消耗记录', key: 3 },
      { text: '退换记录', key: 4 },
      { text: '会员卡记录', key: 5 },
      { text: '欠还款记录', key: 6 },
      { text: '积分记录', key: 8 },
      { text: '优惠券记录', key: 9 },
    ],
  },
  {
    code: 3,
    label: '动态',
    permission: 'seeCustomerDynamics',
    views: Object.entries(tabViews).map(([key, { text }]) => ({ text, key: Number(key) })),
  },
  { code: 4, label: '日志', permission: 'seeServiceLogs' },
]

export const visibleTabs = () => tabs.filter(({ permission }) => !permission || can(permission))
