// @vitest-environment node
import { expect, test } from 'vitest'
import type { ReviewTotals, ListedReview } from '@/core/records/review'
import type { ActionSummary, BookingSummary } from '@/core/records/audit'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { midnight } from '../salon/time'
import { adviser, headOffice, openTestServer, owner } from '../test-server'

const { ask } = await openTestServer()
const month = { shopId: '11', startTime: String(midnight(Date.now(), -30)), endTime: String(Date.now()) }
const get = <Content>(person: typeof owner, path: string, query: object) =>
  ask<Content>(person, `GET ${path}?${new URLSearchParams({ ...month, ...query })}`)
const sum = (figures: unknown[]) => figures.reduce<number>((total, figure) => total + Number(figure), 0)

test.each([owner, adviser])('each figure of the audit opens a list of the same length: $title', async person => {
  const toDos = (await get<ActionSummary>(person, `/customer/${lanxin}/customer_action_summary`, {})).content
  expect(sum(toDos.data!.map(each => each.totalNum))).toBe(toDos.count!.totalCountNum)
  const { userNo, ...row } = firstOf(toDos.data!)
  for (const [type, figure] of [
    ['TOTAL', row.totalNum],
    ['NEW', row.newNum],
    ['FINISHED', row.finishedNum],
    ['UNFINISHED', row.unFinishedNum],
  ]) {
    const { count } = await get(person, `/customer/${lanxin}/customer_action`, { userNo, type, pageNum: 1, pageSize: 20 })
    expect([type, count]).toEqual([type, figure])
  }

  const path = `/reservation/${lanxin}/reservation`
  const { count, data } = (await get<BookingSummary>(person, `${path}_summary`, {})).content
  expect(sum(data!.map(each => each.total))).toBe(count!.totalCountNum)
  expect([count!.appCountNum, count!.miniproCountNum, count!.pcCountNum].every(each => Number(each) > 0)).toBe(true)
  for (const { userId, total, app, reservationServiceNum } of [data![0]!, data!.at(-1)!]) {
    for (const [channel, figure] of [
      ['', total],
      ['APP', app],
      ['RESERVATIONSERVICENUM', reservationServiceNum],
    ]) {
      const { count: listed } = await get(person, path, { userId, channel, serviceType: 'workAudit', pageNum: 1, pageSize: 20 })
      expect([userId, channel, listed]).toEqual([userId, channel, figure])
    }
  }
})

test('reviews are filtered by grade or score, and their figures include the whole period', async () => {
  interface Reviews {
    items: ListedReview[]
    commentDetail: Required<ReviewTotals>
  }
  const read = (query: object, person = owner) =>
    get<Reviews>(person, `/customer/${lanxin}/customer_assessment`, {
      configType: 'SCORE',
      optType: 'APP',
      pageNum: 1,
      pageSize: 500,
      ...query,
    })
  const {
    content: {
      items,
      commentDetail: { comment, praise },
    },
    count,
  } = await read({})
  expect(items.length).toBe(count)
  expect(comment.commentTimes).toBe(count)
  expect(comment.serviceTimes).toBeGreaterThan(count!)

  const scores = items.flatMap(({ content, assessment }) => (content![0]!.type === 'score' ? Number(assessment) : []))
  const top = scores.filter(score => score === 500).length
  expect(praise).toEqual({
    praiseRate: Math.round(sum(scores) / scores.length) / 100,
    praiseTimes: top,
    fiveScoreRate: Math.round((top / scores.length) * 100),
  })
  expect((await read({ startScore: 500, endScore: 500 })).count).toBe(top)
  expect((await read({ startScore: 100, endScore: 500 })).count).toBe(scores.length)

  const good = await read({ configType: 'COMMENT', commentType: 'GOOD' })
  expect(good.content.items.every(({ assessment }) => assessment === 'GOOD')).toBe(true)
  expect(good.content.commentDetail.praise).toMatchObject({
    praiseTimes: good.count,
    mediumAndPoorTimes: count! - scores.length - good.count!,
  })
  expect((await read({ shopId: 12 })).count).toBe(0)
  expect((await read({ shopId: 12 }, headOffice)).count).toBeGreaterThan(0)
})
