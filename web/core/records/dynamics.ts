import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id } from '../wire'
import { customerAction, type CustomerAction } from './action'
import { customer, type Customer } from './customer'

/** Reads a flag that the server sends as a boolean or as "Y" or "N". */
const flag = (value: unknown) => value === true || value === 'Y'

/** A customer's to-dos, visits, purchases and bookings in a period. */
export interface DailyActions {
  customer: Customer
  actions: CustomerAction[]
}
export const dailyActions = shape<DailyActions>({ customer, actions: list(customerAction) }, {})

export interface MonthVisits {
  customerId: Id
  /** Any time in the month. */
  actionMonth: EpochMs
  actionTimes?: number
  isConsume: boolean
}
export interface MonthlyVisits {
  customer: Customer
  actions: MonthVisits[]
}
export const monthlyVisits = shape<MonthlyVisits>({
  customer,
  actions: list(shape<MonthVisits>({ customerId: number, actionMonth: time, isConsume: flag }, { actionTimes: number })),
}, {})

export interface VisitDay {
  customerId: Id
  actionDay: EpochMs
  isConsume: boolean
}
export interface VisitDays {
  customer: Customer
  actions: VisitDay[]
}
export const visitDays = shape<VisitDays>({
  customer,
  actions: list(shape<VisitDay>({ customerId: number, actionDay: time, isConsume: flag }, {})),
}, {})

/** The items of a visit or purchase. This is the `ext` field of such a record. */
export interface SalonRecord {
  billId?: Id
  amount?: Fen
  /** Says what the customer did: used a service, bought something, or bought or topped up a card. */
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
export interface ListedAction {
  id: Id
  type: string
  typeName: string
  actionTime: EpochMs
  status?: '已完成' | '已过期' | '未完成'
  feedback?: string
  remark?: string
  finishUser?: string
  createTs?: EpochMs
  serialTimes?: number
  customer?: { birthType?: 'S' | 'L' }
  ext?: CustomerAction['ext']
}
export interface ActionListPage {
  data: ListedAction[]
  typeNumList: { type: string; num: number }[]
}
export const actionListPage = shape<ActionListPage>({
  data: list(shape<ListedAction>({ id: number, type: text, typeName: text, actionTime: time }, {
    status: text, feedback: text, remark: text, finishUser: text, createTs: time, serialTimes: number, customer: asSent, ext: asSent,
  })),
  typeNumList: list(shape({ type: text, num: number }, {})),
}, {})
