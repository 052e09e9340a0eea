import { createServiceLog, getServiceLogs } from '@/core/calls/service-logs'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { Unanswered } from '@/kit/requests/create-once'
import { readLogItem } from '@/salon/item-form/log-items'
import type { NewLog } from './log-creation'
import { applyAnswers, storedDraft } from './log-draft'
import type { LogSubject } from './subject'

/** Returns the answers as a text, for comparing two forms. */
const answersOf = (items: { answer: string[] }[]) => JSON.stringify(items.map(({ answer }) => answer))

/**
 * Looks for the log that a request without a response has created. Returns `undefined` if it has created none, and an object without `log`
 * if the log was deleted since then.
 */
async function findSentLog({ input, requestId }: Unanswered<NewLog>) {
  const { code, content: logId } = await createServiceLog(input, { requestId, onlyReply: 'Y' })
  return code === 'SUCCESS' ? { log: contentOf(await getServiceLogs({ logId }))[0] } : undefined
}

/**
 * Returns the log to open in the editor, usually `subject`.
 *
 * If the response to a new log was lost, but the server has stored this log, its draft is removed. Otherwise, the user's next log would
 * replace the stored one. If the user has changed the draft after sending it, returns the stored log, with these changes as its draft. The
 * draft of a log about a visit is kept, because saving it again changes the same log.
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
  if (!sentLog || bill || consumeTime) return subject

  store.remove()
  const sent = unanswered.input.content.map(readLogItem)
  const { answers, code } = draft
  const isChanged = code === sentLog.logTplCode && answersOf(applyAnswers(sent, answers)) !== answersOf(sent)
  message.showToast({ title: isChanged ? '上次的日志已发表，请继续修改' : '上次的日志已发表' })
  if (!isChanged) return subject
  const opened = { customer, log: sentLog }
  storedDraft(opened).write({ code: '', answers })
  return opened
}
