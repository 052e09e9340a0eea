import { expect, test } from 'vitest'
import type { OwnRank, RankedEmployee } from '@/core/records/kpi'
import { createControls } from '../../controls/controls'
import { beautician, headOffice, openTestServer, owner } from '../../test-server'

const { ask, backend } = await openTestServer()
const [salon, { id: userId, shopId }] = [...backend.salons.values()].flatMap(salon =>
  salon.staff.where(({ mobile }) => mobile === beautician.mobile).map(staff => [salon, staff] as const),
)[0]!
const merchantId = salon.id
const now = new Date()
const [start, end] = [-1, 0].map(shift => new Date(now.getFullYear(), now.getMonth() + shift).getTime()) as [number, number]
const query = (more: string) => `startTime=${start}&endTime=${end - 1}&${more}`

test('beauticians are ranked by the worth of their services, and see their own place', async () => {
  const { content } = await ask<RankedEmployee[]>(
    owner,
    `GET /report/${merchantId}/user_ranking?${query(`shopIds=${shopId}&kpiType=CONSUME&positionNos=SECOND`)}`,
  )
  const worth = salon.bills
    .where(
      each => each.status === 'NORMAL' && !!each.settledTime && each.submitTime >= start && each.submitTime < end && each.shopId === shopId,
    )
    .flatMap(({ consumeList }) => consumeList)
    .filter(({ billUserList }) => billUserList.some(each => each.userId === userId))
    .reduce((sum, line) => sum + line.worth, 0)
  const place = content.findIndex(each => each.userId === userId)
  expect(worth).toBeGreaterThan(0)
  expect(Number(content[place]!.kpiCount) * 100).toBeCloseTo(worth, 5)
  expect(content.map(({ kpiCount }) => Number(kpiCount))).toEqual(content.map(({ kpiCount }) => Number(kpiCount)).sort((a, b) => b - a))

  const own = await ask<OwnRank>(beautician, `GET /report/${merchantId}/user_ranking_detail?${query('kpiType=CONSUME&positionNos=SECOND')}`)
  expect(own.content).toMatchObject({ userId, rank: String(place + 1), kpiCount: content[place]!.kpiCount })
})

test('only those whom the merchant allows see other shops', async () => {
  const shopsOf = async (person: typeof owner) => {
    const { content } = await ask<RankedEmployee[]>(person, `GET /report/${merchantId}/user_ranking?${query('kpiType=CONSUME')}`)
    return new Set(content.map(each => each.shopId))
  }
  expect((await shopsOf(headOffice)).size).toBeGreaterThan(1)
  expect((await shopsOf(owner)).size).toBeGreaterThan(1)
  expect([...(await shopsOf(beautician))]).toEqual([shopId])
})

test('an employee whose refunds exceed the sales stays in the ranking', async () => {
  const lines = [...salon.bills.values()].flatMap(({ consumeList }) => consumeList)
  for (const line of lines) if (line.billUserList.some(each => each.userId === userId)) line.worth *= -1
  const { content } = await ask<RankedEmployee[]>(
    owner,
    `GET /report/${merchantId}/user_ranking?${query(`shopIds=${shopId}&kpiType=CONSUME&positionNos=SECOND`)}`,
  )
  expect(content.find(each => each.userId === userId)?.kpiCount).toMatch(/^-/)
})

test('an employee who leaves stays in the figures of the months before', async () => {
  const loadLastMonth = async () => {
    const ranking = await ask<RankedEmployee[]>(owner, `GET /report/${merchantId}/user_ranking?${query('kpiType=CONSUME')}`)
    const month = new Date(start)
    const targets = await ask(
      owner,
      `GET /report/${merchantId}/shop_kpi?shopId=${shopId}&year=${month.getFullYear()}&month=${month.getMonth() + 1}`,
    )
    return [ranking.content, targets.content]
  }
  const before = await loadLastMonth()
  createControls(backend).dismissColleague(beautician)
  expect(await loadLastMonth()).toEqual(before)
})
