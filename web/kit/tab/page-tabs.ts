import type { PageName } from '@/core/router/pages'

/** A tab that opens a page in place of the present one, or that its own page answers for. */
export interface PageTab {
  /** The route it opens. */
  name?: PageName | 'itemsInventory'
  label?: string
  /** A mark after the label: another tap on the chosen tab unfolds something. */
  icon?: boolean
  count?: number
  /** The page is told of taps, and nothing is opened. */
  customControl?: boolean
  [more: string]: unknown
}

/** The tabs that the customer pages share. Beauticians assign nobody. */
export const listCustomerTabs = (mayAssign: boolean): PageTab[] => [
  { label: '概要', name: 'memberSchema' },
  ...(mayAssign ? [{ label: '分配', name: 'memberAssign' } as const] : []),
  { label: '动态', name: 'memberDynamic', icon: true },
]
