import type { Contents } from '../day-records/contents'

/** Views of the dynamics on a customer's page. The keys are the view numbers that other pages send to open one. */
export const tabViews: Record<number, { text: string; contents: Contents }> = {
  1: { text: '日动态（日历）', contents: 'actions' },
  2: { text: '日动态（列表）', contents: 'actions' },
  3: { text: '月动态（日期）', contents: 'visitDays' },
  4: { text: '月动态（缩略）', contents: 'visitCounts' },
}
