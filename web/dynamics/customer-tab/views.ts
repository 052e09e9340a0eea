import type { Contents } from '../day-records/contents'

/** The views of a customer's tab, by the number that other pages use. */
export const tabViews: Record<number, { text: string; contents: Contents }> = {
  1: { text: '日动态（日历）', contents: 'actions' },
  2: { text: '日动态（列表）', contents: 'actions' },
  3: { text: '月动态（日期）', contents: 'visitDays' },
  4: { text: '月动态（缩略）', contents: 'visitCounts' },
}
