import { dayjs } from '@/core/format/salon-time'
import { comingDay, daysAgo, formatTime, weekdayOf } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'
import { commonSorts, createEventSort, isUnfinished, type EventKind } from './event-kind'
import { fact } from './fact'
import type { TodoKind } from './todo-kind'

/**
 * Returns the customer's birthday that is nearest to `now`, in the past or future, as the first millisecond of the day. A birthday on 29
 * February is on the 28th in other years.
 */
export function findNearestBirthday(birthDay: EpochMs, now: EpochMs) {
  const born = dayjs(birthDay)
  const birthdays = [-1, 0, 1].map(years => {
    const month = dayjs(now).add(years, 'year').startOf('year').month(born.month())
    return month.date(Math.min(born.date(), month.daysInMonth()))
  })
  return birthdays.sort((a, b) => Math.abs(a.diff(now)) - Math.abs(b.diff(now)))[0]!.valueOf()
}

export const birthdayEvent: EventKind = {
  hint: '最近过生日事件中, 记录了顾客的生日信息， 在顾客生日到来之前关怀顾客能给顾客更好的体验！你可以在事件详情中记录与顾客的沟通反馈， 以便更好的服务顾客哦。',
  finishedNotice: '位顾客生日已过期，系统已为您自动完成该事件',
  sorts: [...commonSorts, createEventSort('生日升序排列', 'e.birth_day', 'asc'), createEventSort('生日降序排列', 'e.birth_day', 'desc')],
  summarize({ birthDay }, now) {
    if (!birthDay) return ''
    const day = findNearestBirthday(birthDay, now)
    return `${formatTime(day, 'MM-DD')}（${comingDay(day, now) ?? weekdayOf(day)}）`
  },
  describe(event, now) {
    const { birthDay, customerSnapshot } = event
    const date = formatTime(birthDay, 'MM-DD')
    const days = birthDay ? daysAgo(now, findNearestBirthday(birthDay, now)) : 0
    return {
      facts: [fact('生日', date), ...(isUnfinished(event) && days > 0 ? [fact('距今', `${days}天`)] : [])],
      explanation: `顾客${customerSnapshot?.name ?? ''}生日${date}, 在顾客生日前为TA送去生日祝福,是巩固客情关系、增加顾客粘性的有效方法，在联系顾客进行沟通后，可点击下方【+跟进】按钮，记录与顾客的沟通情况。`,
    }
  },
}

export const birthdayTodo: TodoKind = {
  isSystem: true,
  event: 'ofMembers',
  facts: ({ actionTime }) => [fact('生日', formatTime(actionTime, 'MM-DD'))],
  summarize: ({ actionTime }, _, { birthType }) =>
    `生日：${formatTime(actionTime, 'YYYY.MM.DD')}（${birthType === 'S' ? '阳历' : '阴历'}）`,
  explain: ({ actionTime }, _, name) =>
    `顾客${name}生日为${formatTime(actionTime, 'MM-DD')}，在顾客生日前为TA送去生日祝福，是巩固客情关系、增加顾客粘性的有效方法。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`,
}
