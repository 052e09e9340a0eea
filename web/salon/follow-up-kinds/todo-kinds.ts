import type { CustomerAction } from '@/core/records/action'
import type { Customer } from '@/core/records/customer'
import { birthdayTodo } from './birthday'
import { bookingTodo } from './booking'
import { consultationTodo } from './consultation'
import { expiringBenefitsTodo } from './expiring-benefits'
import { expiringGradeTodo } from './expiring-grade'
import { goodsCycleTodo, serviceCycleTodo } from './item-cycle'
import { longAbsenceTodo, veryLongAbsenceTodo } from './long-absence'
import { lowBenefitsTodo } from './low-benefits'
import { reviewTodo } from './review'
import { createBillLinks, purchaseRecord, visitRecord } from './salon-record'
import { dayFact, getTodoData, type TodoKind } from './todo-kind'
import { visitCycleTodo } from './visit-cycle'

/** To-dos that employees add: calls, text messages and the merchant's own types. */
const manualTodo: TodoKind = { facts: dayFact, links: createBillLinks }

const todoKinds: Record<string, TodoKind> = {
  RESERVATION: bookingTodo,
  SERVICE: visitRecord,
  CONSUME: purchaseRecord,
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

export function summarizeTodo(todo: CustomerAction, customer: Pick<Customer, 'birthType'>) {
  const { summarize } = todoKindOf(todo)
  return (summarize ? summarize(todo, getTodoData(todo), customer) : todo.remark?.[0]) || '--'
}
