import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id } from '../wire'
import { customerAction, type CustomerAction } from './action'
import { customer, type Customer } from './customer'

/** Reads a flag that is sent as a boolean or as "Y" and "N". */
const flag = (value: unknown) => value === true || value === 'Y'

/** A customer with the to-dos, visits, purchases and bookings of a period. */
export interface DailyActions {
  customer: Customer
  actions: CustomerAction[]
}
export const dailyActions = shape<DailyActions>({ customer, actions: list(customerAction) }, {})

/** A customer's visits in a month. */
export interface MonthVisits {
  customerId: Id
  /** A time in the month. */
  actionMonth: EpochMs
  /** The number of visits. */
  actionTimes?: number
  /** Whether the customer also bought something. */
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

/** A day on which a customer came. */
export interface VisitDay {
  customerId: Id
  actionDay: EpochMs
  /** Whether the customer also bought something. */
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

/** The `ext` of a visit or purchase: what was used or bought. */
export interface SalonRecord {
  billId?: Id
  amount?: Fen
  /** The kind of a purchase. */
  type?: 'SERVICE' | 'PURCHASE' | 'CARD_PURCHASE' | 'CARD_RECHARGE'
  items?: SoldItem[]
  /** The employees who served the customer. */
  users?: { name: string }[]
}
export interface SoldItem {
  item?: { name: string; shortName?: string }[]
  itemType?: 'TRIAL' | 'BONUS' | 'CARD'
  times?: number
  isUnLimitTimes?: 'Y' | 'N'
  amount?: Fen
}

/** A to-do, visit, purchase or booking in the list of a customer's records. */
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
  /** The position in a series. */
  serialTimes?: number
  customer?: { birthType?: 'S' | 'L' }
  ext?: CustomerAction['ext']
}
export interface ActionListPage {
  data: ListedAction[]
  /** The number of records of each type, over all pages. */
  typeNumList: { type: string; num: number }[]
}
export const actionListPage = shape<ActionListPage>({
  data: list(shape<ListedAction>({ id: number, type: text, typeName: text, actionTime: time }, {
    status: text, feedback: text, remark: text, finishUser: text, createTs: time, serialTimes: number, customer: asSent, ext: asSent,
  })),
  typeNumList: list(shape({ type: text, num: number }, {})),
}, {})
