import { readFigure, withUnit } from '@/core/format/values'
import type { ActionSummary, AuditFigure, LogSummary, BookingSummary } from '@/core/records/audit'

export interface Summary {
  total: string
  details: { name: string; value: string }[]
}

/** Returns a figure with its unit. A missing figure is shown as 0, because the server can leave out figures that are 0. */
const figureText = (value?: AuditFigure, unit = '') => withUnit(readFigure(value) ?? 0, unit)
const rateText = (value?: AuditFigure) => figureText(value, '%')

export const summarizeTodos = ({ count = {} }: ActionSummary): Summary => ({
  total: figureText(count.totalCountNum),
  details: [
    { name: '新增数', value: figureText(count.newCountNum) },
    { name: '已完成', value: figureText(count.finishedCountNum) },
    { name: '未完成', value: figureText(count.unFinishedCountNum) },
    { name: '完成率', value: rateText(count.finishedCountRate) },
  ],
})

export const summarizeLogs = ({ count }: LogSummary): Summary => ({
  total: figureText(count?.find(({ logTplCode }) => logTplCode === 'ALL')?.count),
  details: (count ?? [])
    .filter(({ logTplCode }) => logTplCode !== 'ALL')
    .map(({ logTplName, count }) => ({ name: logTplName, value: figureText(count) })),
})

export const summarizeBookings = ({ count = {} }: BookingSummary): Summary => ({
  total: figureText(count.totalCountNum),
  details: [
    { name: '邀约次数', value: figureText(count.appCountNum) },
    { name: '自助预约数', value: figureText(count.miniproCountNum) },
    { name: '电话预约数', value: figureText(count.pcCountNum) },
    { name: '到店预约数', value: figureText(count.reservationServiceNum) },
    { name: '预约到店率', value: rateText(count.reservationServiceRate) },
  ],
})
