import dayjs from 'dayjs'
import { daysAgo, formatTime } from '@/core/format/dates'
import { fenToYuan } from '@/core/format/money'
import type { CustomerEvent } from '@/core/records/event'
import type { EpochMs, Id } from '@/core/wire'
import { summarizeRights, type ExpiringRights } from '../rights/rights'

type CardTypes = readonly { id: Id; name: string }[]

/** The birthday that is nearest to a day, also around the turn of the year and on 29 February. */
export function nearestBirthday(birthDay: EpochMs, now: EpochMs) {
  const born = dayjs(birthDay)
  const years = [-1, 0, 1].map(shift => {
    const first = dayjs(now).add(shift, 'year').startOf('year').month(born.month())
    return first.date(Math.min(born.date(), first.daysInMonth()))
  })
  return years.sort((a, b) => Math.abs(a.diff(now)) - Math.abs(b.diff(now)))[0]!.valueOf()
}

/** How many days an event speaks of: since the last visit, until the birthday or the end of the rights or the grade. */
export function daysOf(event: CustomerEvent, now: EpochMs, cardTypes?: CardTypes) {
  const { eventType, birthDay, lastServiceTime, eventFlow, ext } = event
  if (eventType === 'BIRTH') return birthDay ? daysAgo(now, nearestBirthday(birthDay, now)) : 0
  if (eventType === 'RIGHTS_REMIND') {
    const { expires } = summarizeRights((ext ?? {}) as ExpiringRights, cardTypes)
    return expires ? daysAgo(now, expires) : 0
  }
  if (eventType === 'GRADE_REMIND') return ext?.endTime ? daysAgo(now, ext.endTime as EpochMs) : Number(ext?.thresholdGradeRemind ?? 0)
  if (!lastServiceTime) return 0
  const noted = eventType === 'SERVICE' && eventFlow?.find(({ createUser }) => createUser?.name === 'SYSTEM')
  return daysAgo(lastServiceTime, noted ? noted.createTs : now)
}

interface EventFact {
  label: string
  value: string
}

/** What is known of an event, line by line. */
export function factsOfEvent(event: CustomerEvent, now: EpochMs, cardTypes?: CardTypes): EventFact[] {
  const { eventType, eventStatus, createTs, lastServiceTime, birthDay, ext } = event
  const days = daysOf(event, now, cardTypes)
  const isOpen = eventStatus === 'UNFINISHED'
  const facts: EventFact[] = [{ label: '创建时间', value: formatTime(createTs) }]
  const say = (label: string, value: string) => facts.push({ label, value })
  if (eventType === 'SERVICE') {
    say('上次到店时间', formatTime(lastServiceTime))
    if (isOpen) say('间距', `${days}天`)
  } else if (eventType === 'BIRTH') {
    say('生日', formatTime(birthDay, 'MM-DD'))
    if (isOpen && days > 0) say('距今', `${days}天`)
  } else if (eventType === 'RIGHTS') {
    say('剩余权益', leftOf(event) || '该顾客已无权益')
  } else if (eventType === 'RIGHTS_REMIND') {
    const { expires, expiresOn } = summarizeRights((ext ?? {}) as ExpiringRights, cardTypes)
    const soon = days < 0 ? '已过期' : days ? `权益将在${days}天后过期` : '权益将在今天后过期'
    say('到期时间', isOpen && expires ? `${expiresOn} ${soon}` : expiresOn)
  } else if (eventType === 'GRADE_REMIND') say('到期时间', formatTime(ext?.endTime as EpochMs))
  return facts
}

const leftOf = ({ cardBalance, propertyTimes, isUnLimitTimes }: CustomerEvent) => [
  cardBalance && `卡金余额¥${fenToYuan(cardBalance)}`,
  isUnLimitTimes ? '项目余次不限次' : propertyTimes && `项目余次${propertyTimes}`,
].filter(Boolean).join('，')

/** Why the system has raised an event, and what it advises. A review speaks for itself. */
export function explainEvent(event: CustomerEvent, now: EpochMs, cardTypes?: CardTypes) {
  const { eventType, eventStatus, lastServiceTime, birthDay, ext, customerSnapshot } = event
  const name = customerSnapshot?.name ?? ''
  const days = daysOf(event, now, cardTypes)
  if (eventType === 'SERVICE') {
    const since = eventStatus === 'UNFINISHED' ? '已经间距' : '距今已经'
    return `顾客${name}上次到店时间为${formatTime(lastServiceTime)}，${since}${days}天未到店了，根据系统的长时间未到店天数配置，顾客已经达到长时间未到店的条件。为防止顾客流失，建议您及时做客情维护，在联系顾客进行沟通后，可点击下方【+跟进】按钮记录与顾客的沟通情况。`
  }
  if (eventType === 'BIRTH') return `顾客${name}生日${formatTime(birthDay, 'MM-DD')}, 在顾客生日前为TA送去生日祝福,是巩固客情关系、增加顾客粘性的有效方法，在联系顾客进行沟通后，可点击下方【+跟进】按钮，记录与顾客的沟通情况。`
  if (eventType === 'RIGHTS') {
    const left = leftOf(event)
    return `截止今日，顾客${name}${left ? `的剩余权益为：${left},` : '已无剩余权益。'} 根据系统的剩余权益低配置，顾客的剩余权益已不足，为防止顾客流失，我们建议在顾客剩余权益不足时及时与顾客沟通，促进顾客的升单转化。在联系顾客进行沟通后，可点击下方【+跟进】按钮，记录与顾客的沟通情况。`
  }
  if (eventType === 'RIGHTS_REMIND' && ext) {
    const { names, expiresOn } = summarizeRights(ext as ExpiringRights, cardTypes)
    return `顾客${name}的权益：${names}到期时间为${expiresOn}，根据设置的顾客权益到期提醒的配置，顾客权益已经达到权益即将到期的条件，为避免给顾客造成损失，请及时提醒顾客到店消费。在联系顾客进行沟通后，可点击下方【跟进】按钮，记录与顾客的沟通情况。`
  }
  return eventType === 'GRADE_REMIND' && ext ? `${days > 0 ? `还有${days}天该顾客的会员等级即将到期` : '该顾客的会员等级已经到期'}，为提高顾客的粘性，防止顾客降级后享受不到该等级的权益，请及时提醒顾客消费。在联系顾客进行沟通后，可点击下方【跟进】按钮，记录与顾客的沟通情况` : ''
}
