import { message } from '@/core/services'
import { readLogItem } from '@/salon/item-form/log-items'
import { findSentLog } from './log-creation'
import { applyAnswers, storedDraft } from './log-draft'
import type { LogSubject } from './subject'

const answersOf = (items: { answer: string[] }[]) => JSON.stringify(items.map(({ answer }) => answer))

/**
 * Returns what the editor has to open for a new log. Without a known visit, the draft may be that of an earlier log which the server has
 * stored although its response was lost. The new log must not replace that one, so the draft is removed. If the user has changed it since,
 * returns the earlier log, with these changes as its draft.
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
