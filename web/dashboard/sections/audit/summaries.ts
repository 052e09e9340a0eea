import { isRecord } from '@/core/json'
import type { LogCount } from '@/core/records/audit'
import { contentOf } from '@/core/request/content-of'
import type { Reply } from '@/core/wire'

export interface Summary {
  total: number
  details: { name: string; value: number | string }[]
}

type Counts = Record<string, number | string | undefined>

function countsOf(reply: Reply<unknown>) {
  const content = contentOf(reply)
  return isRecord(content) ? content.count : undefined
}

const pick = (counts: Counts, fields: [name: string, field: string][]): Summary => ({
  total: Number(counts.totalCountNum) || 0,
  details: fields.map(([name, field]) => ({ name, value: counts[field] || 0 })),
})

export function readToDos(reply: Reply<unknown>): Summary {
  const counts = (countsOf(reply) ?? {}) as Counts
  const rate = counts.finishedCountRate
  return pick({ ...counts, finishedCountRate: !rate || rate === '%' ? '0%' : rate }, [
    ['新增数', 'newCountNum'],
    ['已完成', 'finishedCountNum'],
    ['未完成', 'unFinishedCountNum'],
    ['完成率', 'finishedCountRate'],
  ])
}

/** One figure for each template of the merchant's, and among them the sum. */
export function readLogs(reply: Reply<unknown>): Summary {
  const counts = countsOf(reply)
  const list: LogCount[] = Array.isArray(counts) ? counts : []
  return {
    total: list.find(({ logTplCode }) => logTplCode === 'ALL')?.count ?? 0,
    details: list
      .filter(({ logTplCode }) => logTplCode !== 'ALL')
      .map(({ logTplName: name, count = 0 }) => ({ name, value: count })),
  }
}

export function readBookings(reply: Reply<unknown>): Summary {
  const counts = (countsOf(reply) ?? {}) as Counts
  return pick({ ...counts, reservationServiceRate: `${counts.reservationServiceRate || 0}%` }, [
    ['邀约次数', 'appCountNum'],
    ['自助预约数', 'miniproCountNum'],
    ['电话预约数', 'pcCountNum'],
    ['到店预约数', 'reservationServiceNum'],
    ['预约到店率', 'reservationServiceRate'],
  ])
}
