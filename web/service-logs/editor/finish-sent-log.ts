import { message } from '@/core/services'
import { readLogItem } from '@/salon/item-form/log-items'
import { findSentLog } from './log-creation'
import { applyAnswers, storedDraft } from './log-draft'
import type { LogSubject } from './subject'

const answersOf = (items: { answer: string[] }[]) => JSON.stringify(items.map(({ answer }) => answer))

/**
 * Removes the draft of a new log if the server has already stored this log although the response was lost. Otherwise, the next log would
 * replace the stored one. Returns the log to open in the editor: the stored one if the user has changed the draft after sending it, with
 * these changes, otherwise `subject`. Does nothing for logs about a visit, because saving them again changes the same log.
 */
export async function finishSentLog(subject: LogSubject): Promise<LogSubject> {
  const { customer, log, bill, consumeTime } = subject
  const store = storedDraft(subject)
  const draft = store.read()
  const unconfirmed = draft?.unconfirmed
  if (log || bill || consumeTime || !unconfirmed) return subject
  const sentLog = await findSentLog(unconfirmed.log, unconfirmed.start).catch(() => undefined)
  if (!sentLog) return subject

  store.remove()
  const sent = unconfirmed.log.content.map(readLogItem)
  const { answers, code } = draft
  const isChanged = code === sentLog.logTplCode && answersOf(applyAnswers(sent, answers)) !== answersOf(sent)
  message.showToast({ title: isChanged ? '上次的日志已发表，请继续修改' : '上次的日志已发表' })
  if (!isChanged) return subject
  const opened = { customer, log: sentLog }
  storedDraft(opened).write({ code: '', answers })
  return opened
}
