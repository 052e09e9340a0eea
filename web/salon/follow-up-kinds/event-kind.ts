import type { EventListQuery } from '@/core/calls/events'
import type { CustomerEvent } from '@/core/records/event'
import type { EpochMs } from '@/core/wire'
import type { IconName } from '@/kit/icon/icon-names'
import type { Fact } from './fact'

interface EventSort extends Pick<EventListQuery, 'orderCloums' | 'orderSorts'> {
  text: string
}

/** Describes how the event pages show a kind of customer event. `now` is the server's time. */
export interface EventKind {
  /** Text above the list that explains these events. */
  hint: string
  /**
   * Notice about events that the server has finished by itself. It follows their number: "位顾客已到店，…". If it is missing, there is
   * no notice.
   */
  finishedNotice?: string
  sorts: readonly EventSort[]
  showsAge?: boolean
  /** Returns the line that describes an event in lists. */
  summarize(event: CustomerEvent, now: EpochMs): string
  /** Returns the icon, or the address of the picture, that lists show before this line. */
  findSymbol?(event: CustomerEvent): { icon?: IconName; picture?: string }
  /** Whether the deadline of an event has passed. Lists highlight such events. */
  isOverdue?(event: CustomerEvent, now: EpochMs): boolean
  /** Returns the content of the detail page. If this function is missing, the page shows the customer's review. */
  describe?(event: CustomerEvent, now: EpochMs): { facts: Fact[]; explanation: string }
}

export const createEventSort = (text: string, orderCloums: EventSort['orderCloums'], orderSorts: EventSort['orderSorts']): EventSort => ({
  text,
  orderCloums,
  orderSorts,
})

/** Sort options for events of all kinds. The first one applies when the list opens. */
export const commonSorts = [
  createEventSort('跟进时间从近到远', 'f.create_ts', 'desc'),
  createEventSort('跟进时间从远到近', 'f.create_ts', 'asc'),
]

const eventStates = { UNFINISHED: { text: '未完成', tone: 'bad' }, FINISHED: { text: '已完成', tone: 'ok' } } as const

export const getEventState = (status?: CustomerEvent['eventStatus']): { text: string; tone?: 'bad' | 'ok' } =>
  (status && eventStates[status]) || { text: '--' }

export const isUnfinished = ({ eventStatus }: CustomerEvent) => eventStatus === 'UNFINISHED'
