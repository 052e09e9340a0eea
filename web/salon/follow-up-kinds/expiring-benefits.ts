/*
 * Words the reminders about benefits that are about to expire, both for customer events and for
 * to-dos. Both read the benefits from `ext` and share `explainExpiry`. In event lists, the line
 * and the highlight depend on the first benefit, while the detail page uses the summary of the
 * benefits. The caller passes in `now`, from which the remaining days are counted.
 */
import { daysAgo } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'
import { summarizeFirstBenefit, nameBenefits, summarizeBenefits, type Benefits } from '../benefits/benefits'
import { commonSorts, createEventSort, isUnfinished, type EventKind } from './event-kind'
import { fact } from './fact'
import type { TodoKind } from './todo-kind'

const explainExpiry = (name: string, benefits: Benefits) => {
  const { text, expiryDate } = summarizeBenefits(benefits)
  return `顾客${name}的权益：${text}到期时间为${expiryDate}，根据设置的顾客权益到期提醒的配置，顾客权益已经达到权益即将到期的条件，为避免给顾客造成损失，请及时提醒顾客到店消费。在联系顾客进行沟通后，可点击下方【跟进】按钮，记录与顾客的沟通情况。`
}

/** Whether benefits have expired. They can still be used on their last day. */
const hasExpired = (expires: EpochMs, now: EpochMs) => daysAgo(now, expires) < 0

/**
 * Expired benefits must be ruled out first, because the number of days is negative for them. On
 * 2026-06-10, an expiry on 06-13 gives 3 days, one on 06-10 gives 0 and so the text for today, and
 * one on 06-09 gives "已过期".
 */
function expiryText(expires: EpochMs, now: EpochMs) {
  if (hasExpired(expires, now)) return '已过期'
  const days = daysAgo(now, expires)
  return days ? `将在 ${days} 天后过期` : '将在今天后过期'
}

export const expiringBenefitsEvent: EventKind = {
  hint: '权益即将到期事件中，记录了权益即将到期的顾客，请你及时跟进这些顾客，提醒顾客到店消费~你可以在事件详情中记录与顾客的沟通反馈，以便更好地服务顾客哦。',
  finishedNotice: '位顾客权益已到期或使用即将到期权益，系统已为您自动完成该事件',
  sorts: [
    ...commonSorts,
    createEventSort('到期时间从近到远', 'e.rights_invalid_time', 'asc'),
    createEventSort('到期时间从远到近', 'e.rights_invalid_time', 'desc'),
  ],
  // Without an expiry time, the line is just the name of the benefit.
  summarize({ ext = {} }, now) {
    const { text, expires } = summarizeFirstBenefit(ext as Benefits)
    return expires ? `${text} ${expiryText(expires, now)}` : text
  },
  isOverdue({ ext = {} }, now) {
    const { expires } = summarizeFirstBenefit(ext as Benefits)
    return !!expires && hasExpired(expires, now)
  },
  describe(event, now) {
    const benefits = (event.ext ?? {}) as Benefits
    const { expires, expiryDate } = summarizeBenefits(benefits)
    // Adapts the list text to the detail page: "将在 3 天后过期" becomes "权益将在3天后过期", while "已过期" has no
    // "将" and stays as it is. For a finished event the state is empty, and `trim` below removes
    // the space left after the date.
    const state = expires && isUnfinished(event) ? expiryText(expires, now).replaceAll(' ', '').replace('将', '权益将') : ''
    return {
      facts: [fact('到期时间', `${expiryDate} ${state}`.trim())],
      explanation: event.ext ? explainExpiry(event.customerSnapshot?.name ?? '', benefits) : '',
    }
  },
}

export const expiringBenefitsTodo: TodoKind<Benefits> = {
  isSystem: true,
  event: 'ofMembers',
  summarize: (_, benefits) => `到期权益：${nameBenefits(benefits) || '--'}`,
  explain: (_, benefits, name) => (Object.keys(benefits).length ? explainExpiry(name, benefits) : ''),
}
