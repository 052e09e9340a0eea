import type { CustomerAction } from '@/core/records/action'
import { birthdayTodo } from './birthday'
import { bookingTodo } from './booking'
import { consultationTodo } from './consultation'
import { expiringBenefitsTodo } from './expiring-benefits'
import { expiringGradeTodo } from './expiring-grade'
import { goodsCycleTodo, serviceCycleTodo } from './item-cycle'
import { longAbsenceTodo, veryLongAbsenceTodo } from './long-absence'
import { lowBenefitsTodo } from './low-benefits'
import { reviewTodo } from './review'
import { dayFact, type TodoKind, type TodoLink } from './todo-kind'
import { visitCycleTodo } from './visit-cycle'

const billLink = (_: CustomerAction, { billId: id }: { billId?: number }): TodoLink[] => [{ opens: 'bill', text: '查看消费详情', id }]

/** Calls, text messages and the merchant's own types, which employees add. */
const manualTodo: TodoKind = { links: billLink }

const todoKinds: Record<string, TodoKind> = {
  RESERVATION: bookingTodo,
  SERVICE: { title: '顾客当日有到店', isRecord: true, facts: dayFact, links: billLink },
  CONSUME: { title: '顾客当日有消费', isRecord: true, facts: dayFact, links: billLink },
  ASSESSMENT: reviewTodo,
  SERVICE_WARN: longAbsenceTodo,
  SERVICE_DANGER: veryLongAbsenceTodo,
  SERVICE_CYCLE: visitCycleTodo,
  ITEM_CYCLE: serviceCycleTodo,
  GOODS_PURCHASE_CYCLE: goodsCycleTodo,
  BIRTH: birthdayTodo,
  RIGHTS: lowBenefitsTodo,
  RIGHTS_REMIND: expiringBenefitsTodo,
  GRADE_REMIND: expiringGradeTodo,
  CONSULT_UNCOMPLETED: consultationTodo,
}

export const todoKindOf = ({ type }: Pick<CustomerAction, 'type'>) => todoKinds[type] ?? manualTodo
