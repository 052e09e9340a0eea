import { formatTime } from '@/core/format/dates'
import type { CrmMessage } from '@/core/records/push'

export interface DatedMessage extends CrmMessage {
  /** "YYYY-MM-DD". */
  day: string
}

/** Messages with their days, under which some servers already send them. */
export const withDays = (content: Record<string, CrmMessage[] | null> | CrmMessage[]): DatedMessage[] =>
  Array.isArray(content)
    ? content.map(news => ({ ...news, day: formatTime(news.sendTime) }))
    : Object.entries(content).flatMap(([day, list]) => (list ?? []).map(news => ({ ...news, day })))

/** Under their days, the newest first, however many pages a day has come with. */
export function groupByDay(messages: readonly DatedMessage[]) {
  const days = new Map<string, DatedMessage[]>()
  for (const news of messages) days.set(news.day, [...(days.get(news.day) ?? []), news])
  return [...days].sort(([one], [other]) => (one < other ? 1 : -1)).map(([day, list]) => ({ day, list }))
}
