/*
 * Tells employees that a customer's membership grade is about to end, as an event and as a to-do.
 * The two read different data from `ext`: the event has the amount still needed, the to-do has the
 * amount reached in the current period. Amounts arrive in fen and are shown in yuan. The to-do's
 * explanation also depends on the user's permissions.
 */
import { dayjs } from '@/core/format/salon-time'
import { daysAgo, formatTime } from '@/core/format/dates'
import { fenToYuan } from '@/core/format/money'
import { withUnit } from '@/core/format/values'
import { can } from '@/core/metadata/permissions'
import type { EpochMs, Fen } from '@/core/wire'
import { commonSorts, type EventKind } from './event-kind'
import { fact } from './fact'
import type { TodoKind } from './todo-kind'

interface GradeEnd {
  endTime?: EpochMs
  /** How many days before the end of the grade the server creates the event. */
  thresholdGradeRemind?: number
  needType?: 'KEEP_GRADE_LOW' | 'KEEP_GRADE_UP' | 'UP_GRADE_UP' | 'UP_GRADE_LOW'
  needAmont?: Fen
}

/** Kind of event: the customer's grade ends soon, and the customer hasn't spent enough for a higher one. */
export const expiringGradeEvent: EventKind = {
  hint: '会员等级即将到期事件中, 记录了会员等级即将到期却未升级的顾客，请你及时跟进这些顾客，提醒顾客在到期前升级~你可以在事件详情中记录与顾客的沟通反馈，以便更好地服务顾客哦。',
  sorts: commonSorts,
  // `needType` selects the sentence: `KEEP_GRADE_LOW` is about keeping the grade, both `_UP`
  // values are about reaching a higher one, and `UP_GRADE_LOW` warns of a downgrade. With
  // `needAmont` 10000, the last gives "还差100元，否则降级". An unknown type gives an empty line.
  summarize({ ext = {} }) {
    const { needType, needAmont } = ext as GradeEnd
    const amount = withUnit(needAmont && fenToYuan(needAmont), '元')
    if (needType === 'KEEP_GRADE_LOW') return `距离保级条件还差${amount}`
    if (needType === 'KEEP_GRADE_UP' || needType === 'UP_GRADE_UP') return `距离升级条件还差${amount}`
    return needType === 'UP_GRADE_LOW' ? `还差${amount}，否则降级` : ''
  },
  describe({ ext }, now) {
    const { endTime, thresholdGradeRemind = 0 } = (ext ?? {}) as GradeEnd
    // From 2026-06-10 to an end on 06-17 there are 7 days left. If the end is missing, the
    // threshold is used as the number of days. Zero or less is worded as already ended.
    const days = endTime ? daysAgo(now, endTime) : Number(thresholdGradeRemind)
    const state = days > 0 ? `还有${days}天该顾客的会员等级即将到期` : '该顾客的会员等级已经到期'
    return {
      facts: [fact('到期时间', formatTime(endTime))],
      explanation: ext
        ? `${state}，为提高顾客的粘性，防止顾客降级后享受不到该等级的权益，请及时提醒顾客消费。在联系顾客进行沟通后，可点击下方【跟进】按钮，记录与顾客的沟通情况`
        : '',
    }
  },
}

interface GradePeriod {
  gradeName?: string
  startTime?: EpochMs
  endTime?: EpochMs
  amount?: Fen
  amountType?: string
}

export const expiringGradeTodo: TodoKind<GradePeriod> = {
  isSystem: true,
  // The grade changes on the day after its last day: an `endTime` on 2026-06-30 is shown as
  // 2026-07-01. `summarize` adds the same day.
  facts: (_, { endTime }) => (endTime ? [fact('升降级时间', formatTime(dayjs(endTime).add(1, 'day')))] : []),
  summarize: (_, { gradeName, endTime }) =>
    `当前会员等级：${gradeName || '--'}；升降级时间：${formatTime(endTime && dayjs(endTime).add(1, 'day'), 'YYYY.MM.DD')}`,
  explain(_, data, name) {
    if (!Object.keys(data).length) return ''
    const { startTime, amount, amountType } = data
    // The word appears twice if the amount is shown: 12345 fen give "累计消耗为123.45元，消耗金额". Without
    // the permission, the sentence closes up to "累计消耗金额" and stays grammatical.
    const word = amountType === 'CONSUME_AMOUNT' ? '消耗' : '消费'
    // The amount is left out for users who can't see it on the customer's page either.
    const sum = can('seeCustomerTotals') ? `为${withUnit(amount && fenToYuan(amount), '元')}，${word}` : ''
    return `从上次升降级的时间${formatTime(startTime, 'YYYY-MM-DD', '')}截止到今日，顾客${name}的累计${word}${sum}金额未达到升级的门槛，根据系统的会员等级即将到期提醒，为提高客户${word}金额，我们建议在会员等级降级前及时跟进顾客，促进顾客升级。在联系顾客后，可点击下方[完成该事项]按钮，记录与顾客的沟通情况`
  },
}
