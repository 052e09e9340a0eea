import { formatTime } from '@/core/format/dates'
import type { CrmMessage } from '@/core/records/push'

export interface DatedMessage extends CrmMessage {
  /** Day on which the notification was sent, such as "2026-12-22". */
  day: string
}

/** Adds the day to each notification. Some servers send notifications grouped by day, others as a list. */
export const withDays = (content: Record<string, CrmMessage[] | null> | CrmMessage[]): DatedMessage[] =>
  Array.isArray(content)
    ? content.map(news => ({ ...news, day: formatTime(news.sendTime) }))
    : Object.entries(content).flatMap(([day, list]) => (list ?? []).map(news => ({ ...news, day })))
