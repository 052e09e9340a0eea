import { isHeadOffice } from '@/core/metadata/roles'
import type { ManagerRole } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'

const allOn = (keys: string): Record<string, boolean> => Object.fromEntries(keys.split(' ').map(key => [key, true]))

/** Loads a group-buy coupon of another platform, so that the user can redeem it. */
export const defaultConfig = (role?: ManagerRole): DashboardConfig => ({
  dashboardComponentOrder: ['kpi', 'module', 'userReport', 'todo', 'push', 'event', 'approval', 'audit', 'viMonthKpi'],
  dashboardKpi: allOn(
    'cash consume card customerCount customerTimes customerDevelop customerHold propertyCount commissionFee manualFee goods',
  ),
  dashboardModule: allOn('customer reservation kpi ranking profit attendance approval serviceLog'),
  dashboardReport: { add_report: !isHeadOffice(role), query_report: true },
  dashboardEvent: allOn('SERVICE_WARN BIRTH SYQYD RIGHTS_REMIND ASSESSMENT GRADE_REMIND'),
  push: allOn('enable kpi todo customer reservation profit invitor ranking report approval'),
  dashboardVi: allOn('adviser_day shop_month shop_target user_month'),
  dashboardTodo: 'ALL',
})
