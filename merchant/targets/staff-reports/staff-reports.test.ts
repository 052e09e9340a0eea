import { expect, test } from 'vitest'
import type { ReportFigure, UserReport } from '@/core/records/report'
import type { KpiTotals } from '@/core/records/kpi'
import { adviser, beautician, headOffice, openTestServer, owner } from '../../test-server'

const { ask, backend } = await openTestServer()
const [salon, writer] = [...backend.salons.values()].flatMap(salon =>
  salon.staff.where(({ mobile }) => mobile === beautician.mobile).map(staff => [salon, staff] as const),
)[0]!
const user = `/user/${salon.id}`
const [start, end] = [0, 1].map(day => new Date().setHours(24 * day, 0, 0, 0)) as [number, number]
const today = { type: 'DAY', reportDateStart: start, reportDateEnd: end - 1, content: [{ type: 'text', title: '总结', value: '顺利' }] }
const findReports = async (person: typeof adviser) => {
  const body = { userIds: [{ userId: writer.id }], type: 'DAY', startTime: start, endTime: end - 1 }
  return (await ask<UserReport[]>(person, `POST ${user}/user_report_query`, body)).content
}

test('a report that was sent twice exists once, is private until it is submitted, and final once it is annotated', async () => {
  for (const status of ['SAVE', 'SAVE']) await ask(beautician, `POST ${user}/user_report`, { ...today, status })
  const [draft, ...others] = await findReports(beautician)
  expect([draft?.status, others, await findReports(adviser)]).toEqual(['SAVE', [], []])

  const id = draft!.id
  await ask(beautician, `PATCH ${user}/user_report`, { id, ...today, status: 'SUBMIT' })
  expect(await findReports(adviser)).toMatchObject([{ id, status: 'SUBMIT', isRead: 'N' }])
  expect((await ask(adviser, `PATCH ${user}/user_report`, { id, status: 'DELETED' })).code).toBe('AUTHORITY_FAIL')
  expect((await ask(beautician, `POST ${user}/annotation`, { reportId: id, content: '辛苦了，做得很好' })).code).toBe('AUTHORITY_FAIL')
  expect((await ask(adviser, `POST ${user}/annotation`, { reportId: id, content: '辛苦了，做得很好' })).code).toBe('SUCCESS')
  expect(await findReports(beautician)).toMatchObject([{ annotationStatus: 'Y', unReadAnnottations: 1 }])
  expect((await ask(beautician, `PATCH ${user}/user_report`, { id, status: 'DELETED' })).code).toBe('INVALID_STATE')
})

test('the report of a shop owner is only read by head office', async () => {
  await ask(owner, `POST ${user}/user_report`, { ...today, status: 'SUBMIT' })
  const find = async (person: typeof owner) => {
    const { content } = await ask<UserReport[]>(person, `POST ${user}/user_report_query`, {
      type: 'DAY',
      startTime: start,
      endTime: end - 1,
    })
    return content.find(({ createUser }) => createUser?.name === owner.name)
  }
  const { id } = (await find(headOffice))!
  expect(await find(adviser)).toBeUndefined()
  expect((await ask(adviser, `POST ${user}/annotation`, { reportId: id, content: '辛苦了' })).code).toBe('AUTHORITY_FAIL')
  expect((await ask(headOffice, `POST ${user}/annotation`, { reportId: id, content: '辛苦了' })).code).toBe('SUCCESS')
})

test('the figures of a report are those of the home page', async () => {
  const from = new Date(new Date(start).setDate(1)).getTime()
  const home = (await ask<KpiTotals>(beautician, `GET /cashier/${salon.id}/user_kpi/total?shopIdList=${writer.shopId}`)).content
  const { content } = await ask<ReportFigure[]>(beautician, `GET /report/${salon.id}/user_kpi_detail?startTime=${from}&endTime=${end - 1}`)
  const figures = Object.fromEntries(content.map(({ kpiType, kpiCount }) => [kpiType, kpiCount]))
  expect([figures.CASH, figures.CONSUME, figures.CUSTOMER_TIMES]).toEqual([home.totalCash, home.totalConsume, home.totalCustomerTimes])
})
