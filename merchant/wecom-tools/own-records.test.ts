/*
 * Checks on one test server that each endpoint for AI texts and reminders refuses a colleague but
 * serves the owner. The adviser owns both records used here: a text created by the test and a
 * reminder from the demo data.
 */
import { expect, test } from 'vitest'
import type { Id } from '@/core/wire'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { adviser, beautician, openTestServer } from '../test-server'
import { remindersOf } from './reminders'

const { ask, backend } = await openTestServer()

test('employees can neither read nor change the AI texts and reminders of colleagues', async () => {
  const body = { templateId: 10, templateContent: '顾客称呼:林小姐' }
  const {
    content: { id },
  } = await ask<{ id: Id }>(adviser, `POST /user/${lanxin}/ai_dialogue`, body)
  const account = backend.accounts.find(adviser.mobile)
  const userId = backend.wecom.userId(account)
  const reminder = firstOf(remindersOf(backend.salons.get(lanxin)!).where(each => each.userId === account.posts[0].staff.id))
  // The text is deleted only after the requests that need it.
  const asked: [string, object?][] = [
    [`GET /user/${lanxin}/ai_dialogue/${id}`],
    [`GET /user/${lanxin}/dialogue_detail/${id}`],
    [`POST /user/${lanxin}/dialogue_evaluate`, { dialogueId: id, score: 500 }],
    [`DELETE /user/${lanxin}/ai_dialogue`, { id }],
    [`GET /wecom/${lanxin}/sop_history?userId=${userId}&customerId=${reminder.targetId}`],
    [`PATCH /wecom/${lanxin}/sop_history`, { id: reminder.id, status: 'SENDED' }],
  ]
  for (const [endpoint, body] of asked) {
    expect
      .soft([(await ask(beautician, endpoint, body)).code, (await ask(adviser, endpoint, body)).code], endpoint)
      .toEqual(['AUTHORITY_FAIL', 'SUCCESS'])
  }
})
