import dayjs from 'dayjs'
import { dayEnd, formatTime } from '@/core/format/dates'
import { fenToYuan } from '@/core/format/money'
import { isRecord, parseJson } from '@/core/json'
import { can } from '@/core/metadata/permissions'
import type { ActionFacts, CustomerAction } from '@/core/records/action'
import type { EpochMs, Id } from '@/core/wire'
import { summarizeRights, type ExpiringRights } from '../rights/rights'

/** What belongs to an action's type: it may arrive as JSON text. */
export function factsOf({ ext }: Pick<CustomerAction, 'ext'>): ActionFacts | undefined {
  const facts = typeof ext === 'string' ? parseJson(ext) : ext
  return isRecord(facts) ? facts : undefined
}

interface Facts {
  consumeTime?: EpochMs
  days?: number
  customerAmount?: number
  customerPropertyTimes?: number
  items?: { item?: { name?: string }[] }[]
  amount?: number
  amountType?: string
  startTime?: EpochMs
  createTs?: EpochMs
  consult?: { id?: Id; propertyList?: { item?: { name?: string }[]; isUnLimitTimes?: string; count?: number }[] }
}

type Explained = Pick<CustomerAction, 'type' | 'ext' | 'createTs' | 'actionTime'>
type Say = (name: string, facts: Facts, action: Explained, cardTypes: readonly { id: Id; name: string }[]) => string

const date = (time?: EpochMs) => formatTime(time, 'YYYY-MM-DD', '')
/** Whole days from a time to the end of the action's day. */
const daysSince = (time: EpochMs | undefined, { actionTime }: Explained) => dayjs(dayEnd(actionTime)).diff(time ?? actionTime, 'day')
const firstItem = ({ items }: Facts) => items?.[0]?.item?.[0]?.name ?? ''

const longAway = (word: string): Say => (name, { days = 0 }, { createTs }) => {
  const last = formatTime(createTs && dayjs(createTs).subtract(days + 1, 'day'), 'YYYY-MM-DD', '')
  return `顾客${name}上次到店时间为${last}，距今已经${days + 1}天未到店了，根据系统的${word}时间未到店天数配置，顾客已经达到${word}时间未到店的条件了。为防止顾客流失，我们建议您及时做客情维护。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`
}

function consulted({ consult }: Facts) {
  return (consult?.propertyList ?? []).filter(({ item }) => item?.length).map(({ item, isUnLimitTimes, count }) => {
    const times = isUnLimitTimes === 'Y' || !count ? '不限次' : `*${count}`
    return item!.map(({ name }) => name).join('、') + times
  }).join('、')
}

const texts: Record<string, Say> = {
  SERVICE_CYCLE(name, { consumeTime }, action) {
    const days = daysSince(consumeTime, action)
    return `顾客${name}上次到店时间为${date(consumeTime)}，距今已有${days}天，根据为顾客设置的${days}天到店周期，预测近期顾客可能到店消费。因为顾客的消费是有一定的周期的，我们建议在顾客消费周期到来之前，提前预约顾客。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`
  },
  SERVICE_WARN: longAway('长'),
  SERVICE_DANGER: longAway('超长'),
  RIGHTS(name, { customerAmount: money = 0, customerPropertyTimes: times = 0 }) {
    if (!money && !times) return `截止今日，顾客${name}已无剩余权益。为防止顾客流失，我们建议在顾客剩余权益不足时及时与顾客沟通，促进顾客的升单转化。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`
    const left = [money && `卡金余额¥${fenToYuan(money)}`, times && `项目余次${times}`].filter(Boolean).join('，')
    return `截至今日，顾客${name}的剩余权益为：${left}，根据系统的剩余权益低配置，顾客的剩余权益已不足。为防止顾客流失，我们建议在顾客剩余权益不足时及时与顾客沟通，促进顾客的升单转化。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`
  },
  BIRTH: (name, _, { actionTime }) => `顾客${name}生日为${formatTime(actionTime, 'MM-DD')}，在顾客生日前为TA送去生日祝福，是巩固客情关系、增加顾客粘性的有效方法。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`,
  RIGHTS_REMIND(name, facts, _, cardTypes) {
    const { names, expiresOn } = summarizeRights(facts as ExpiringRights, cardTypes)
    return `顾客${name}的权益：${names}到期时间为${expiresOn}，根据设置的顾客权益到期提醒的配置，顾客权益已经达到权益即将到期的条件，为避免给顾客造成损失，请及时提醒顾客到店消费。在联系顾客进行沟通后，可点击下方【跟进】按钮，记录与顾客的沟通情况。`
  },
  ITEM_CYCLE(name, facts, action) {
    const item = firstItem(facts)
    const days = daysSince(facts.consumeTime, action)
    return `顾客${name}上次到店消耗${item}项目的时间为${date(facts.consumeTime)},根据设置的${item}项目${days}天回访周期，今天为回访日。因为项目的使用是有周期性的，在项目周期内使用才能发挥项目的最大价值。我们建议在项目消耗周期到来之前，提前预约顾客。在联系顾客进行沟通后，可点击下方【完成该事项】，记录与顾客的沟通情况`
  },
  GOODS_PURCHASE_CYCLE(name, facts) {
    const item = firstItem(facts)
    return `顾客${name}上次到店购买产品${item}的时间为${date(facts.consumeTime)}，根据设置的${item}产品${facts.days ?? ''}天回访周期，今天为回访日。产品的使用是有周期性的，门店在销售产品给客人之后，产品的用量和时间是固定的。我们建议销售出去的产品需要一个定期的回访，提醒员工回访顾客，进行二次销售。在联系顾客进行沟通后，可点击下方[完成该事项]，记录与顾客的沟通情况`
  },
  GRADE_REMIND(name, { amountType, startTime, amount }) {
    const word = amountType === 'CONSUME_AMOUNT' ? '消耗' : '消费'
    // Whoever may not see on a customer's page what she has spent doesn't read it here either.
    const sum = can('seeCustomerTotals') ? `为${fenToYuan(amount)}元，${word}` : ''
    return `从上次升降级的时间${date(startTime)}截止到今日，顾客${name}的累计${word}${sum}金额未达到升级的门槛，根据系统的会员等级即将到期提醒，为提高客户${word}金额，我们建议在会员等级降级前及时跟进顾客，促进顾客升级。在联系顾客后，可点击下方[完成该事项]按钮，记录与顾客的沟通情况`
  },
  CONSULT_UNCOMPLETED: (name, facts) => `顾客${name}在${date(facts.createTs)}进店咨询${consulted(facts)}未成交，根据系统未成交天数配置，达到需要回访的条件。为提高销售转化率，我们建议您及时跟进顾客。在联系顾客进行沟通后，可点击下方[完成该事项]按钮，记录与顾客的沟通情况`,
}

/** Types that say something without facts, or whose facts may be any. */
const withoutFacts = ['BIRTH']
const withAnyFacts = ['RIGHTS_REMIND', 'CONSULT_UNCOMPLETED', 'GRADE_REMIND']
const telling = ['consumeTime', 'customerAmount', 'customerPropertyTimes', 'days']

/** Why the system has raised an action, in one paragraph, and what it advises; nothing for those that staff have added. */
export function explainAction(action: Explained, customerName = '', cardTypes: readonly { id: Id; name: string }[] = []) {
  const say = texts[action.type]
  const facts = factsOf(action)
  if (!say) return ''
  if (!facts) return withoutFacts.includes(action.type) ? say(customerName, {}, action, cardTypes) : ''
  const tells = withAnyFacts.includes(action.type) || telling.some(name => facts[name] !== undefined && facts[name] !== null && facts[name] !== '')
  return tells ? say(customerName, facts as Facts, action, cardTypes) : ''
}
