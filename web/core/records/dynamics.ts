import { asSent, code, id, list, needed, number, optional, shape, text, time, type RecordOf } from '../request/shape'
import type { Fen, Id } from '../wire'
import { customerAction, type CustomerAction } from './action'
import { customer } from './customer'

const flag = (value: unknown) => value === true || value === 'Y'

export interface DailyActions extends RecordOf<typeof dailyActions> {}
export const dailyActions = shape({ customer, actions: list<CustomerAction>(customerAction) })

export interface MonthlyVisits extends RecordOf<typeof monthlyVisits> {}
export const monthlyVisits = shape({
  customer,
  actions: list(
    shape({
      customerId: optional(id),
      /** Any time in the month that the record is about. */
      actionMonth: needed(time),
      actionTimes: optional(number),
      isConsume: flag,
    }),
  ),
})

export interface VisitDays extends RecordOf<typeof visitDays> {}
export const visitDays = shape({ customer, actions: list(shape({ customerId: optional(id), actionDay: needed(time), isConsume: flag })) })

/** Details of a visit or purchase. The server sends them in the field `ext`. */
export interface SalonRecord {
  billId?: Id
  amount?: Fen
  type?: 'SERVICE' | 'PURCHASE' | 'CARD_PURCHASE' | 'CARD_RECHARGE'
  items?: SoldItem[]
  users?: { name: string }[]
}

export interface SoldItem {
  item?: { name: string; shortName?: string }[]
  itemType?: 'TRIAL' | 'BONUS' | 'CARD'
  times?: number
  isUnLimitTimes?: 'Y' | 'N'
  amount?: Fen
}

/** An entry in a customer's list of to-dos, visits, purchases and bookings. */
export interface ListedAction extends RecordOf<typeof listedAction> {}
const listedAction = shape({
  id,
  type: text,
  typeName: text,
  actionTime: optional(time),
  status: optional(code<'已完成' | '已过期' | '未完成'>),
  feedback: optional(text),
  remark: optional(text),
  finishUser: optional(text),
  createTs: optional(time),
  serialTimes: optional(number),
  customer: optional(asSent<{ birthType?: 'S' | 'L' }>),
  ext: optional(asSent<CustomerAction['ext']>),
})

export interface ActionListPage extends RecordOf<typeof actionListPage> {}
export const actionListPage = shape({
  data: list<ListedAction>(listedAction),
  typeNumList: list(shape({ type: text, num: needed(number) })),
})
