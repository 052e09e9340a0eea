import { readFigure, withUnit } from '@/core/format/values'
import type { ActionSummary, AuditFigure, LogSummary, BookingSummary } from '@/core/records/audit'
import type { LogTemplate } from '@/core/records/service-log'
import type { EpochMs, Id } from '@/core/wire'

export interface AuditScope {
  shopId: Id
  departmentNo?: string
  startTime: EpochMs
  endTime: EpochMs
}

export interface Count {
  /** Field of the server's response or, for service logs, the code of the template. */
  key: string
  name: string
  /** Whether the column contains percentages. A tap on a percentage doesn't open a list. */
  isRate?: boolean
}

/** Row of an audit's table: an employee's counts by their keys. Percentages are texts such as "80%". */
export interface StaffRow {
  userName: string
  userId?: Id
  userNo?: string
  [count: string]: AuditFigure | undefined
}

export interface AuditTable {
  figures: (Count & { value: AuditFigure })[]
  counts: Count[]
  rows: StaffRow[]
}

/** Formats a count, with "%" if it is a percentage. A missing value is 0, because the server can leave out such values. */
function formatCount({ isRate }: Count, value?: AuditFigure): AuditFigure {
  const figure = readFigure(value) ?? 0
  return isRate ? withUnit(figure, '%') : figure
}

const toDos: (Count & { total: string })[] = [
  { key: 'totalNum', total: 'totalCountNum', name: '总数' },
  { key: 'newNum', total: 'newCountNum', name: '新增数' },
  { key: 'finishedNum', total: 'finishedCountNum', name: '已完成' },
  { key: 'unFinishedNum', total: 'unFinishedCountNum', name: '未完成' },
  { key: 'finishedRate', total: 'finishedCountRate', name: '完成率', isRate: true },
]

const bookings: (Count & { total: string })[] = [
  { key: 'total', total: 'totalCountNum', name: '总数' },
  { key: 'app', total: 'appCountNum', name: '邀约次数' },
  { key: 'minipro', total: 'miniproCountNum', name: '自助预约数' },
  { key: 'pc', total: 'pcCountNum', name: '电话预约数' },
  { key: 'reservationServiceNum', total: 'reservationServiceNum', name: '到店预约数' },
  { key: 'reservationServiceRate', total: 'reservationServiceRate', name: '预约到店率', isRate: true },
]

/** Creates a table with these counts. `totals` are the values for the whole shop, `rows` those of each employee. */
function createTable(
  counts: typeof toDos,
  totals: Record<string, AuditFigure | undefined> = {},
  rows?: Partial<StaffRow>[] | null,
): AuditTable {
  return {
    figures: counts.map(count => ({ ...count, value: formatCount(count, totals[count.total]) })),
    counts,
    rows: (rows ?? []).map(({ userName = '', userId, userNo, ...row }) => ({
      userName,
      userId,
      userNo,
      ...Object.fromEntries(counts.map(count => [count.key, formatCount(count, row[count.key])])),
    })),
  }
}

/**
 * Converts the server's numbers of to-dos to a table, and adds each employee's completion rate. What the numbers include is decided by the
 * server (`work-audit-routes.ts` and `log-figure-routes.ts` in `merchant/service-logs/`).
 */
export function toTodoTable({ count, data }: ActionSummary = {}) {
  const toPercentage = (finished = 0, total = 0) => (total ? Math.round((finished / total) * 100) : 0)
  return createTable(
    toDos,
    count,
    data?.map(row => ({ ...row, finishedRate: toPercentage(readFigure(row.finishedNum), readFigure(row.totalNum)) })),
  )
}

export const toBookingTable = ({ count, data }: BookingSummary = {}) => createTable(bookings, count, data)

/** Keys of the table's first columns, in this order. Each of the other columns counts the service logs with one template. */
export const logCounts = { all: 'ALL', visits: 'CUSTOMER_TIMES', crossShop: 'corssFilledNum', missing: 'notFilledNum' } as const

/** Numbers that the server sends for each employee, but not for the whole shop. */
const staffCounts: Count[] = [
  { key: logCounts.crossShop, name: '跨店填写日志数' },
  { key: logCounts.missing, name: '未填写日志数' },
]

/**
 * Converts the server's numbers of service logs to a table. The last columns are for the templates, including those in `templates` that no
 * log uses.
 */
export function toLogTable({ count, data }: LogSummary = {}, templates: readonly Pick<LogTemplate, 'code' | 'title'>[] = []): AuditTable {
  const totals = (count ?? []).map(({ logTplCode: key, logTplName: name, count: value = 0 }) => ({ key, name, value }))
  const isOfTemplate = ({ key }: Count) => !(Object.values(logCounts) as string[]).includes(key)
  const findTotals = (wanted: string) => totals.filter(({ key }) => key === wanted)
  const unused = templates.filter(({ code }) => !findTotals(code).length).map(({ code: key, title: name }) => ({ key, name, value: 0 }))
  const all = totals.length || !unused.length ? findTotals(logCounts.all) : [{ key: logCounts.all, name: '总数', value: 0 }]
  const [visits, ofTemplates] = [findTotals(logCounts.visits), [...totals.filter(isOfTemplate), ...unused]]
  const counts = [...all, ...visits, ...(totals.length ? staffCounts : []), ...ofTemplates].map(({ key, name }) => ({ key, name }))
  const none = Object.fromEntries(counts.map(({ key }) => [key, 0]))
  return {
    figures: [...all, ...visits, ...ofTemplates],
    counts,
    rows: (data ?? []).map(({ userId, userNo, userName = '', detailList }) => {
      const row: StaffRow = { userName, userId, userNo, ...none }
      for (const { logTplCode, count = 0 } of detailList ?? []) row[logTplCode] = count
      return row
    }),
  }
}
