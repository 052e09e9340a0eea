/*
 * Describes customers whose card balance and remaining uses are low, as an event and as a to-do.
 * The event reads its figures from its own fields and the to-do from `ext`, and both pass them to
 * `describeRemaining` for the longer texts. That function returns an empty string if nothing is
 * left, which makes the callers switch to a sentence of their own.
 */
import { fenToYuan } from '@/core/format/money'
import type { Fen } from '@/core/wire'
import { commonSorts, type EventKind } from './event-kind'
import { fact } from './fact'
import type { TodoKind } from './todo-kind'

/**
 * Zero and missing parts are both falsy, so `filter` removes them: 850 fen and 3 uses give
 * "卡金余额¥8.5，项目余次3", while 0 fen and 3 uses give "项目余次3".
 */
const describeRemaining = (balance?: Fen, times?: number | '不限次') =>
  [balance && `卡金余额¥${fenToYuan(balance)}`, times && `项目余次${times}`].filter(Boolean).join('，')

/** Kind of event: the customer has little money left on cards and few uses left of courses. */
export const lowBenefitsEvent: EventKind = {
  hint: '剩余权益低事件中，记录了剩余权益不足的顾客，你需要努力跟进这些顾客，促进他们的升单转化啦！你可以在事件详情中记录与顾客的沟通反馈，以便更好的服务顾客哦。',
  finishedNotice: '位顾客已充值，不符合剩余权益低条件，系统已为您自动完成该事件',
  sorts: commonSorts,
  summarize({ cardBalance, propertyTimes, isUnLimitTimes }) {
    // Unlimited use takes precedence over the number, so this part appears even if `propertyTimes`
    // is 0 or missing.
    const times = isUnLimitTimes ? '不限次' : propertyTimes
    return (
      [cardBalance && `卡金余额 ¥${fenToYuan(cardBalance)}`, times && `项目余次 ${times}`].filter(Boolean).join('　') || '该顾客已无权益'
    )
  },
  describe({ cardBalance, propertyTimes, isUnLimitTimes, customerSnapshot }) {
    const left = describeRemaining(cardBalance, isUnLimitTimes ? '不限次' : propertyTimes)
    return {
      facts: [fact('剩余权益', left || '该顾客已无权益')],
      explanation: `截止今日，顾客${customerSnapshot?.name ?? ''}${left ? `的剩余权益为：${left},` : '已无剩余权益。'} 根据系统的剩余权益低配置，顾客的剩余权益已不足，为防止顾客流失，我们建议在顾客剩余权益不足时及时与顾客沟通，促进顾客的升单转化。在联系顾客进行沟通后，可点击下方【+跟进】按钮，记录与顾客的沟通情况。`,
    }
  },
}

export const lowBenefitsTodo: TodoKind<{ customerAmount?: Fen; customerPropertyTimes?: number }> = {
  isSystem: true,
  event: 'ofMembers',
  summarize(_, { customerAmount, customerPropertyTimes }) {
    // Two missing figures mean that nothing is known, so there is no text. This check must come
    // before the next one, which would otherwise report that nothing is left.
    if (customerAmount === undefined && customerPropertyTimes === undefined) return ''
    // At least one figure is known from here on, and a missing one counts as zero.
    if (!customerAmount && !customerPropertyTimes) return '无剩余权益'
    return `卡金余额：${fenToYuan(customerAmount)}元，项目余次：${customerPropertyTimes ?? 0}次`
  },
  explain(_, { customerAmount, customerPropertyTimes }, name) {
    if (customerAmount === undefined && customerPropertyTimes === undefined) return ''
    // An empty result means that both figures are zero, or that one is zero and the other missing.
    const left = describeRemaining(customerAmount, customerPropertyTimes)
    if (!left)
      return `截止今日，顾客${name}已无剩余权益。为防止顾客流失，我们建议在顾客剩余权益不足时及时与顾客沟通，促进顾客的升单转化。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`
    return `截至今日，顾客${name}的剩余权益为：${left}，根据系统的剩余权益低配置，顾客的剩余权益已不足。为防止顾客流失，我们建议在顾客剩余权益不足时及时与顾客沟通，促进顾客的升单转化。在联系顾客进行沟通后，可点击下方【完成该事项】按钮，记录与顾客的沟通情况。`
  },
}
