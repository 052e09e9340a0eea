/*
 * Describes customers who haven't visited for a long time, as an event and as two to-dos. The
 * event carries the time of the last visit and counts the days from it. The to-dos carry only a
 * number of days, so `getLastVisit` calculates the date back from the day of their creation.
 * `createAbsenceTodo` builds both to-dos, which differ in one word of their explanation.
 */
import { dayjs } from '@/core/format/salon-time'
import { daysAgo, formatTime } from '@/core/format/dates'
import { timeAgo } from '@/core/format/relative-time'
import { readFigure } from '@/core/format/values'
import type { EpochMs } from '@/core/wire'
import { commonSorts, createEventSort, isUnfinished, type EventKind } from './event-kind'
import { fact } from './fact'
import type { TodoKind } from './todo-kind'

export const longAbsenceEvent: EventKind = {
  hint: '长时间未到店事件中，记录了已经长时间未到店的顾客，你需要努力跟进这些顾客啦~ 你可以在事件详情中记录与顾客的沟通反馈，以便更好的服务顾客哦。',
  finishedNotice: '位顾客已到店，系统已为您自动完成该事件',
  sorts: [
    ...commonSorts,
    createEventSort('上次到店时间从近到远', 'e.last_service_time', 'desc'),
    createEventSort('上次到店时间从远到近', 'e.last_service_time', 'asc'),
  ],
  summarize: ({ lastServiceTime }, now) => (lastServiceTime ? `上次到店${timeAgo(lastServiceTime, now)}` : ''),
  describe(event, now) {
    const { lastServiceTime, eventFlow, customerSnapshot } = event
    // Counts the days until now or, if the system has finished the event, until that moment.
    const end = eventFlow?.find(({ createUser }) => createUser?.name === 'SYSTEM')?.createTs ?? now
    // A last visit on 05-01 gives 40 days on 06-10, but 30 if SYSTEM has an entry of 05-31.
    // Without a last visit, the count is 0.
    const days = lastServiceTime ? daysAgo(lastServiceTime, end) : 0
    const since = isUnfinished(event) ? '已经间距' : '距今已经'
    // The gap in days is a fact only while the event is unfinished; the explanation gives it in
    // both cases.
    return {
      facts: [fact('上次到店时间', formatTime(lastServiceTime)), ...(isUnfinished(event) ? [fact('间距', `${days}天`)] : [])],
      explanation: `顾客${customerSnapshot?.name ?? ''}上次到店时间为${formatTime(lastServiceTime)}，${since}${days}天未到店了，根据系统的长时间未到店天数配置，顾客已经达到长时间未到店的条件。为防止顾客流失，建议您及时做客情维护，在联系顾客进行沟通后，可点击下方【+跟进】按钮记录与顾客的沟通情况。`,
    }
  },
}

/** Returns the day of the customer's last visit, which was `days` + 1 days before the to-do was created. */
const getLastVisit = (createTs: EpochMs | undefined, days: number) =>
  createTs
  && dayjs(createTs)
    .startOf('day')
    .subtract(days + 1, 'day')

const createAbsenceTodo = (degree: '长' | '超长'): TodoKind<{ days?: number }> => ({
  isSystem: true,
  event: 'ofMembers',
  summarize({ createTs }, data) {
    // `getLastVisit` needs a number, so missing days count as 0 here, and the list still gets a
    // line.
    const days = readFigure(data.days) ?? 0
    return `最后一次到店：${formatTime(getLastVisit(createTs, days), 'YYYY.MM.DD')}（${days}天前）`
  },
  explain({ createTs }, data, name) {
    // Missing days end the explanation, but 0 is a real value: a to-do created on 2026-06-01 then
    // gives a last visit on 05-31, 1 day ago. With 30 days, the visit was on 05-01, 31 days ago.
    const days = readFigure(data.days)
    if (days === undefined) return ''
    const lastVisit = formatTime(getLastVisit(createTs, days), 'YYYY-MM-DD', '')
    return `顾客${name}上次到店时间为${lastVisit}，距今已经${days + 1}天未到店了，根据系统的${degree}时间未到店天数配置，顾客已经达到${degree}时间未到店的条件了。为防止顾客流失，我们建议您及时做客情维护。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`
  },
  // The id of the bill comes from the to-do itself, not from its `ext`.
  links: ({ lastServiceBillId: id }) => [{ opens: 'bill', text: '上次到店记录', id, isHiddenWhenReadOnly: true }],
})

export const longAbsenceTodo = createAbsenceTodo('长')
export const veryLongAbsenceTodo = createAbsenceTodo('超长')
