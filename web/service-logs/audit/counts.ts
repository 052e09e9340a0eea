import type { ActionSummary, Figure, LogSummary, BookingSummary } from '@/core/records/audit'
import type { LogTemplate } from '@/core/records/service-log'
import type { EpochMs, Id } from '@/core/wire'

/** Whose work an audit looks through, and of which days. */
export interface AuditScope {
  shopId: Id
  departmentNo?: string
  startTime: EpochMs
  endTime: EpochMs
}

/** Something that is counted, by the name of its field or template. */
export interface Count {
  key: string
  name: string
  /** Nothing stands behind it to be opened. */
  isRate?: boolean
}

/** A member of staff, and how much she has of each. Rates end in "%". */
export interface StaffRow {
  userName: string
  userId?: Id
  userNo?: string
  [count: string]: Figure | undefined
}

export interface AuditTable {
  /** For all of them together. */
  figures: (Count & { value: Figure })[]
  counts: Count[]
  rows: StaffRow[]
}

/** Figures also come as texts, with or without their sign, and as the word "null". */
const numberOf = (value?: Figure) => Number(String(value ?? '').replace('%', '')) || 0
const valueOf = ({ isRate }: Count, value?: Figure) => (isRate ? `${numberOf(value)}%` : numberOf(value))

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

function read(counts: typeof toDos, totals: Record<string, Figure | undefined> = {}, rows?: Partial<StaffRow>[] | null): AuditTable {
  return {
    figures: counts.map(count => ({ ...count, value: valueOf(count, totals[count.total]) })),
    counts,
    rows: (rows ?? []).map(({ userName = '', userId, userNo, ...row }) => ({
      userName, userId, userNo,
      ...Object.fromEntries(counts.map(count => [count.key, valueOf(count, row[count.key])])),
    })),
  }
}

export function readToDos({ count, data }: ActionSummary = {}) {
  const rateOf = (finished: number, total: number) => (total ? Math.round((finished / total) * 100) : 0)
  return read(toDos, count, data?.map(row => ({ ...row, finishedRate: rateOf(numberOf(row.finishedNum), numberOf(row.totalNum)) })))
}

export const readBookings = ({ count, data }: BookingSummary = {}) => read(bookings, count, data)

/** Counts that are no template's, in the order in which they stand before those. */
export const logCounts = { all: 'ALL', visits: 'CUSTOMER_TIMES', abroad: 'corssFilledNum', missing: 'notFilledNum' } as const

/** The server tells of these two for each member of staff, but not for all together. */
const ownCounts: Count[] = [
  { key: logCounts.abroad, name: '跨店填写日志数' },
  { key: logCounts.missing, name: '未填写日志数' },
]

/** Templates that nobody has written by have their column too. */
export function readLogs({ count, data }: LogSummary = {}, templates: readonly Pick<LogTemplate, 'code' | 'title'>[] = []): AuditTable {
  const told = (count ?? []).map(({ logTplCode: key, logTplName: name, count: value = 0 }) => ({ key, name, value }))
  const isOfTemplate = ({ key }: Count) => !(Object.values(logCounts) as string[]).includes(key)
  const find = (wanted: string) => told.filter(({ key }) => key === wanted)
  const unused = templates.filter(({ code }) => !find(code).length).map(({ code: key, title: name }) => ({ key, name, value: 0 }))
  const all = told.length || !unused.length ? find(logCounts.all) : [{ key: logCounts.all, name: '总数', value: 0 }]
  const [visits, ofTemplates] = [find(logCounts.visits), [...told.filter(isOfTemplate), ...unused]]
  const counts = [...all, ...visits, ...(told.length ? ownCounts : []), ...ofTemplates].map(({ key, name }) => ({ key, name }))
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
