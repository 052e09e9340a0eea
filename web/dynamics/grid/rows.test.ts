import { expect, test } from 'vitest'
import { provideServices } from '@/core/services'
import { describeCell, loadRows, type VisitCell } from './rows'

const answers = (actions: object[]) =>
  provideServices({
    request: (async () => ({
      code: 'SUCCESS',
      count: 45,
      timestamp: +new Date('2026-12-24T10:00'),
      content: [{ customer: { id: 5, name: '林春芳' }, actions }],
    })) as never,
    metadata: {
      read: () => [
        { code: 'CALL', shortName: '电话' },
        { code: 'SERVICE', icon: 'case_icondaodianjilu' },
      ],
    } as never,
  })
const visit = (day: string, isConsume: unknown = false) => ({ customerId: 5, actionDay: day, isConsume })

test('a fifth visit in a month turns the fourth into "more", and flags may be sent as text', async () => {
  answers([visit('2026-11-30', 'N'), ...['01', '06', '13', '20', '22'].map(day => visit(`2026-12-${day}`, 'Y'))])
  const {
    rows: [row],
    total,
  } = await loadRows('visitDays', {})
  const { '2026-11_s1': november, ...december } = row!.cells
  expect([total, november]).toEqual([45, expect.objectContaining({ text: '30', hasPurchase: false })])
  expect(Object.entries(december as Record<string, VisitCell>).map(([key, { text, hasPurchase }]) => [key, text, hasPurchase])).toEqual([
    ['2026-12_s1', '01', true],
    ['2026-12_s2', '06', true],
    ['2026-12_s3', '13', true],
    ['2026-12_s4', '更多', undefined],
  ])
})

test('the cell of a day shows what has to be done, and how much there is', async () => {
  const at = (time: string) => +new Date(`2026-12-${time}`)
  answers([
    { id: 1, type: 'SERVICE', actionTime: at('24T09:00'), actionStatus: 'FINISHED' },
    { id: 2, type: 'CALL', actionTime: at('24T00:00'), actionStatus: 'UNFINISHED' },
    { id: 3, type: 'GONE', actionTime: at('23T00:00'), actionStatus: 'UNFINISHED' },
  ])
  const {
    rows: [row],
  } = await loadRows('actions', {})
  expect(Object.entries(row!.cells).map(([day, cell]) => [day, describeCell(cell)])).toMatchObject([
    ['2026-12-24', { text: '电话', color: 'var(--info)', count: 2 }],
    ['2026-12-23', { text: '', color: 'var(--bad)', count: 1 }],
  ])
})
