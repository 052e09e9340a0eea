/*
 * Builds the catalogue of tiles, arranged in coloured groups. Each call makes new objects from the
 * current theme colour and position names, so nothing is cached between calls. `listAllowedTiles`
 * then narrows the result by theme, permission and rule. A tile's `key` ties it to the rest of the
 * program: rules, badge counters, the lists stored on the phone and the opening of a tile all look
 * it up by this string, so a renamed key has to change in all of them together.
 */
import type { Permission } from '@/core/metadata/permissions'
import type { IconName } from '@/kit/icon/icon-names'
import { metadata, theme } from '@/core/services'

/** A tile on the home page or in the workbench. */
export interface FunctionEntry {
  /** Determines what a tap opens, see `core/router/openings.ts`. */
  key: string
  label: string
  icon: IconName
  color: string
  /**
   * Without a permission, `listAllowedTiles` leaves the decision to the rule for the key; without
   * a rule either, the tile passes.
   */
  permission?: Permission
  /**
   * Set for the four tiles that have a counter under the same key in `counters.ts`.
   */
  numType?: 'number' | 'point'
}

export interface FunctionGroup {
  title: string
  /**
   * Lets `listAllowedTiles` drop the whole group in themes without education.
   */
  key?: 'education'
  children: FunctionEntry[]
}

/**
 * The colour is left out because `createGroup` copies the group's colour to each entry.
 */
type Plain = Omit<FunctionEntry, 'color'>

const createGroup = (title: string, color: string, children: Plain[]): FunctionGroup => ({
  title,
  children: children.map(entry => ({ ...entry, color })),
})

/** Returns all tiles in their groups. `offers.ts` decides which of them a user sees. */
export function buildFunctionCatalogue(): FunctionGroup[] {
  // These names go into labels: with "顾问" for `FIRST`, the tile `adviserPhase` is called
  // "顾问每日六期管理表".
  const adviser = metadata.getPositionByShopId('FIRST')
  const beautician = metadata.getPositionByShopId('SECOND')
  return [
    createGroup('日常工作', theme.getMainColor(), [
      { key: 'reservation', label: '预约', icon: 'calendar-event', permission: 'openBookings', numType: 'number' },
      { key: 'scan', label: '扫一扫', icon: 'scan' },
      { key: 'attendance', label: '考勤', icon: 'fingerprint', permission: 'openAttendance' },
      { key: 'userPush', label: '动态', icon: 'bell', permission: 'openNotifications' },
      { key: 'todoMore', label: '待办', icon: 'clipboard-text', permission: 'openTodos' },
      { key: 'kpi', label: '目标', icon: 'target-arrow', permission: 'openTargets' },
      { key: 'approve', label: '审批', icon: 'rubber-stamp', numType: 'number' },
      { key: 'auditLog', label: '日志批注', icon: 'message-2', permission: 'seeServiceLogs' },
      { key: 'conversationAI', label: 'AI对话', icon: 'sparkles' },
      { key: 'serviceLog', label: '服务日志', icon: 'notebook', permission: 'openServiceLogs', numType: 'number' },
      { key: 'addReport', label: '新建汇报', icon: 'file-plus', permission: 'openReports' },
      { key: 'report', label: '汇报记录', icon: 'report', permission: 'openReports' },
      { key: 'onlineLearning', label: '在线学习', icon: 'school' },
    ]),
    createGroup('顾客管理', '#FF8661', [
      { key: 'customer', label: '顾客', icon: 'users', permission: 'openCustomers', numType: 'point' },
      { key: 'searchCustomer', label: '查找顾客', icon: 'user-search', permission: 'openCustomers' },
      { key: 'addCustomer', label: '添加顾客', icon: 'user-plus', permission: 'openCustomers' },
      { key: 'memberComment', label: '服务评价', icon: 'message-star', permission: 'openRankings' },
    ]),
    createGroup('数据', '#5B98FA', [{ key: 'ranked', label: '排行榜', icon: 'trophy', permission: 'openRankings' }]),
    createGroup('营销推广', '#5BC8A8', [
      { key: 'profit', label: '推广', icon: 'coin-yuan', permission: 'openPromotion' },
      { key: 'invitation', label: '邀客管理', icon: 'gift' },
    ]),
    {
      key: 'education',
      ...createGroup('教育', '#6C79FE', [
        { key: 'beautician', label: `${beautician}六期管理表`, icon: 'calendar-month' },
        { key: 'adviserPhase', label: `${adviser}每日六期管理表`, icon: 'calendar-user' },
        { key: 'shopOwnerPlan', label: '店长客数管理计划表', icon: 'calendar-stats' },
        { key: 'shopOwnerPhase', label: '店长月业绩计划表', icon: 'chart-bar' },
      ]),
    },
  ]
}
