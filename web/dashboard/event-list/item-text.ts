import { comingDay, daysAgo, formatTime, weekdayOf } from '@/core/format/dates'
import { fenToYuan } from '@/core/format/money'
import type { ListedEvent } from '@/core/calls/events'
import type { ServiceAssessment } from '@/core/records/assessment'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { nearestBirthday, summarizeRights, summaryOf, type ExpiringRights } from '@/follow-ups'

/** How long ago something was, in the largest unit that fits. */
export function elapsed(time: EpochMs, now: EpochMs) {
  const minutes = Math.floor((now - time) / 60_000)
  const [hours, days] = [Math.floor(minutes / 60), Math.floor(minutes / 1440)]
  const [months, years] = [Math.floor(days / 30), Math.floor(days / 360)]
  if (months > 12) return `${years}年前`
  if (months >= 1) return `${months}月前`
  if (days >= 1) return `${days}天前`
  if (hours >= 1) return `${hours}小时前`
  return minutes >= 1 ? `${minutes}分钟前` : '刚刚'
}

/** A day as one speaks of it: today, tomorrow, the day after, else its date; with its weekday. */
export const dayLabel = (time: EpochMs | string, now: EpochMs) =>
  `${comingDay(time, now) ?? formatTime(time, 'MM-DD')}（${weekdayOf(time)}）`

function gradeText({ needType, needAmont }: { needType?: string; needAmont?: Fen } = {}) {
  const amount = `${fenToYuan(needAmont)}元`
  if (needType === 'KEEP_GRADE_LOW') return `距离保级条件还差${amount}`
  if (needType === 'KEEP_GRADE_UP' || needType === 'UP_GRADE_UP') return `距离升级条件还差${amount}`
  return needType === 'UP_GRADE_LOW' ? `还差${amount}，否则降级` : ''
}

function reviewText(review: ServiceAssessment) {
  const summary = summaryOf(review)
  const staff = (review.serviceDetail ?? []).flatMap(({ billDetail }) => billDetail?.users ?? []).map(({ name }) => name)
  return [summary && (summary.score === undefined ? summary.text : `${summary.score}分`), [...new Set(staff)].join('、')].filter(Boolean).join('　')
}

/** What there is to know of an event at a glance. */
export function statusText(event: ListedEvent, now: EpochMs, cardTypes?: readonly { id: Id; name: string }[]) {
  const { eventType, lastServiceTime, birthDay, cardBalance, propertyTimes, isUnLimitTimes, ext = {} } = event
  switch (eventType) {
    case 'SERVICE':
      return lastServiceTime ? `上次到店${elapsed(lastServiceTime, now)}` : ''
    case 'BIRTH':
      return birthDay ? dayLabel(nearestBirthday(birthDay, now), now) : ''
    case 'RIGHTS': {
      const times = isUnLimitTimes ? '项目余次 不限次' : propertyTimes && `项目余次 ${propertyTimes}`
      return [cardBalance && `卡金余额 ¥${fenToYuan(cardBalance)}`, times].filter(Boolean).join('　') || '该顾客已无权益'
    }
    case 'RIGHTS_REMIND': {
      const { names, expires } = summarizeRights(ext as ExpiringRights, cardTypes)
      if (!expires) return names
      const days = daysAgo(now, expires)
      return `${names} ${days < 0 ? '已过期' : days ? `将在 ${days} 天后过期` : '将在今天后过期'}`
    }
    case 'ASSESSMENT':
      return reviewText(ext as ServiceAssessment)
    default:
      return gradeText(ext)
  }
}

export const previewTime = (time: EpochMs) => formatTime(time, 'MM/DD HH:mm')
