import { getReportFigures } from '../calls/reports'
import { formatNumber } from '@/core/format/amounts'
import { moneyMultiply } from '@/core/format/money'
import type { KpiCode } from '@/core/records/kpi'
import type { ReportItem, ReportKind, UserReport } from '@/core/records/report'
import type { LogItem } from '@/core/records/service-log'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { EpochMs } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import type { Read } from '@/salon/item-form/items'
import { readLogItem, writeLogItem } from '@/salon/item-form/log-items'
import { kpiTypes } from '@/salon/kpi/kpi-types'
import { coveredPeriod, reportKinds } from './report-kinds'

const isFigure = ({ type }: ReportItem) => type === 'kpi'

/**
 * Returns a report's content with the user's figures for the day, week or month that contains `time`. Items that name a longer period get
 * the figures of that period, and items that name a shorter one get 0. If figures can't be loaded, their `value` is `undefined`.
 */
export async function fillFigures(content: readonly ReportItem[], kind: ReportKind, time?: EpochMs): Promise<ReportItem[]> {
  if (!time) return [...content]
  const named = new Set(content.filter(isFigure).map(({ codeType }) => codeType ?? kind))
  // Leaves out shorter periods. For example, daily figures in a weekly report stay 0, because the report covers several days.
  const kinds = reportKinds.slice(reportKinds.indexOf(kind)).filter(each => named.has(each))
  const { id: userId, shopId, managerRole: currentPosition } = metadata.getMuser()
  const known = new Map<string, number>()
  const failed = new Set<ReportKind>()
  await Promise.all(
    kinds.map(async each => {
      const { start: startTime, end: endTime } = coveredPeriod(each, time)
      const figures = await showFailure(getReportFigures({ userId, shopId, currentPosition, startTime, endTime }).then(contentOf))
      if (!figures) failed.add(each)
      for (const { kpiType, kpiCount } of figures ?? []) known.set(each + kpiType, moneyMultiply(kpiCount, 0.01))
    }),
  )
  return content.map(item => {
    if (!isFigure(item)) return item
    const period = item.codeType ?? kind
    const figure = known.get(period + item.code)
    return { ...item, value: failed.has(period) ? undefined : figure ? String(figure) : 0 }
  })
}

export const lacksFigures = (content: readonly ReportItem[]) => content.some(item => isFigure(item) && item.value === undefined)

export const withFigures = async ({ content, status, type, reportDateStart }: UserReport) =>
  status === 'SUBMIT' ? content : fillFigures(content, type, reportDateStart)

const isMoney = (code?: KpiCode) => kpiTypes.some(type => type.code === code && type.unit === 'money')

export const formatFigures = (content: readonly ReportItem[]) =>
  content.filter(isFigure).map(({ title, code, value }) => ({
    title,
    text: value === undefined ? '--' : `${isMoney(code) ? metadata.getCurrency() : ''}${formatNumber(Number(value) || 0)}`,
  }))

export const readItems = (content: readonly ReportItem[]) =>
  content.filter(item => !isFigure(item)).map((item, id) => ({ ...readLogItem(item as LogItem), id }))

/** Returns a report's content with the answers in `items`, which has to contain an item for each question, in the same order. */
export function writeItems(content: readonly ReportItem[], items: readonly Read<LogItem>[]): ReportItem[] {
  const answers = [...items]
  return content.map(item => {
    if (isFigure(item)) return { ...item, value: item.value ?? 0 }
    const answered = answers.shift()!
    const { answer } = answered
    const written: ReportItem = writeLogItem(answered)
    if (answered.kind === 'pictures') return { ...written, photoArr: [...answer] }
    if (written.type !== 'checkbox' || answered.kind !== 'choices') return written
    const values = answered.choices.map(({ value: name }) => ({ name, selected: answer.includes(name) }))
    return { ...written, value: written.value || null, values }
  })
}
