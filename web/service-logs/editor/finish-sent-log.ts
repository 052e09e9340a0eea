import { createServiceLog, getServiceLogs } from '@/core/calls/service-logs'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { Unanswered } from '@/kit/requests/create-once'
import { readLogItem } from '@/salon/item-form/log-items'
import type { NewLog } from './log-creation'
import { isHidden } from '../hidden'
import { applyAnswers, storedDraft, type LogDraft } from './log-draft'
import type { LogSubject } from './subject'

/** Returns the answers as a text, for comparing two forms. */
const answersOf = (items: { answer: string[] }[]) => JSON.stringify(items.map(({ answer }) => answer))

/**
 * Returns the log that a request without a response has created. `log` is missing if it has been deleted since then, and the result is
 * `undefined` if no log was created.
 */
async function findSentLog({ input, requestId }: Unanswered<NewLog>) {
  const { code, content: logId } = await createServiceLog(input, { requestId, onlyReply: 'Y' })
  return code === 'SUCCESS' ? { log: contentOf(await getServiceLogs({ logId }))[0] } : undefined
}

/**
 * Finds out whether the server has stored a new log whose response was lost. If so, tells the user and deletes the draft. Returns what to
 * open in the editor: the stored log, with the user's later changes as its draft, or `subject` if there are none. For a log about a visit,
 * after a change to another template, and if no stored log can be found, only returns `subject` and keeps the draft.
 */
export async function finishSentLog(subject: LogSubject): Promise<LogSubject> {
  const { customer, log, bill, consumeTime } = subject
  const store = storedDraft(subject)
  const draft = store.read()
  const unanswered = draft?.unanswered
  if (log || !unanswered) return subject
  const found = await findSentLog(unanswered).catch(() => undefined)
  const sentLog = found?.log
  // The stored log has been deleted since then, so the draft is a new log again.
  if (found && !sentLog) store.write({ ...draft, unanswered: undefined })
  // Keeps the draft of a log about a visit, because saving it again changes the same log.
  if (!sentLog || bill || consumeTime) return subject

  const { answers, code, isHidden: wantsHidden, bill: wantedBill } = draft
  // The user has gone on with another template. Saving replaces the stored log, as if the editor had stayed open.
  if (code !== sentLog.logTplCode && answers.length) return subject

  // Removes the draft, because the user's next log would otherwise replace the stored log.
  store.remove()
  const sent = unanswered.input.content.map(readLogItem)
  const changes: Partial<LogDraft> = {
    ...(answersOf(applyAnswers(sent, answers)) !== answersOf(sent) && { answers }),
    ...(wantsHidden !== undefined && wantsHidden !== isHidden(sentLog) && { isHidden: wantsHidden }),
    ...(wantedBill !== undefined && (wantedBill?.billId ?? null) !== (sentLog.billId || null) && { bill: wantedBill }),
  }
  const isChanged = Object.keys(changes).length > 0
  message.showToast({ title: isChanged ? '上次的日志已发表，请继续修改' : '上次的日志已发表' })
  if (!isChanged) return subject
  const opened = { customer, log: sentLog }
  storedDraft(opened).write({ code: '', answers: [], ...changes })
  return opened
}
