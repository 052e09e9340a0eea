import type { EventListQuery } from '@/core/calls/events'
import type { CustomerEvent } from '@/core/records/event'
import type { EpochMs } from '@/core/wire'
import type { Fact } from './fact'

interface EventSort extends Pick<EventListQuery, 'orderCloums' | 'orderSorts'> {
  text: string
}

/** How the event pages show a kind of customer event. `now` is the server's time. */
export interface EventKind {
  /** Tells above the list what it is for. */
  hint: string
  /** Follows the number of events that the server has finished by itself. Without it, they aren't counted. */
  finishedNotice?: string
  sorts: readonly EventSort[]
  /** Rows show how old the event is. */
  showsAge?: boolean
  /** Returns the status line that an event has in lists. */
  summarize(event: CustomerEvent, now: EpochMs): string
  /** Without it, the detail page shows the customer's review. */
  describe?(event: CustomerEvent, now: EpochMs): { facts: Fact[]; explanation: string }
}

export const eventSort = (text: string, orderCloums: EventSort['orderCloums'], orderSorts: EventSort['orderSorts']): EventSort =>
  ({ text, orderCloums, orderSorts })

/** Sort options of every kind. The first one applies when the list opens. */
export const commonSorts = [eventSort('跟进时间从近到远', 'f.create_ts', 'desc'), eventSort('跟进时间从远到近', 'f.create_ts', 'asc')]

const eventStates = { UNFINISHED: { text: '未完成', tone: 'bad' }, FINISHED: { text: '已完成', tone: 'ok' } } as const

/** The state's text and tone; "--" for an unknown one. */
export const eventStateOf = (status?: CustomerEvent['eventStatus']): { text: string; tone?: 'bad' | 'ok' } =>
  (status && eventStates[status]) || { text: '--' }

export const isUnfinished = ({ eventStatus }: CustomerEvent) => eventStatus === 'UNFINISHED'
