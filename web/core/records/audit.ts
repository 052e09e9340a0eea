import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'

/** A number, which the server may send as text. Rates end in "%". */
export type Figure = number | string

export interface ActionSummary {
  count?: Partial<Record<'totalCountNum' | 'newCountNum' | 'finishedCountNum' | 'unFinishedCountNum' | 'finishedCountRate', Figure>>
  data?: {
    userNo: string
    userName?: string
    totalNum?: Figure
    newNum?: Figure
    finishedNum?: Figure
    unFinishedNum?: Figure
  }[] | null
}
export const actionSummary = shape<ActionSummary>({}, {
  count: asSent,
  data: list(shape({ userNo: text }, { userName: text, totalNum: asSent, newNum: asSent, finishedNum: asSent, unFinishedNum: asSent })),
})

/** A visit of a customer, and whether the employee has written a service log about it. */
export interface VisitToLog {
  userId: Id
  customerId: Id
  billId?: Id
  consumeTime?: EpochMs
  isLog?: YesNo
  isTip?: YesNo
}
export const visitToLog = shape<VisitToLog>(
  { userId: number, customerId: number }, { billId: number, consumeTime: time, isLog: text, isTip: text },
)

/**
 * The number of service logs that were written with a template. Some codes aren't templates but other counts: "ALL" for
 * all logs, "CUSTOMER_TIMES" for the visits, "notFilledNum" for visits without a log, "corssFilledNum" for logs about
 * customers of other shops.
 */
export interface LogCount {
  logTplCode: string
  logTplName: string
  count?: number
  userServiceTimesVOS?: VisitToLog[] | null
}
const logCount = shape<LogCount>({ logTplCode: text, logTplName: text }, { count: number, userServiceTimesVOS: list(visitToLog) })

export interface LogSummary {
  count?: LogCount[] | null
  data?: { userId: Id; userNo: string; userName?: string; detailList?: LogCount[] | null }[] | null
  hasUnRead?: YesNo
  unReadCount?: number
}
export const logSummary = shape<LogSummary>({}, {
  count: list(logCount), data: list(shape({ userId: number, userNo: text }, { userName: text, detailList: list(logCount) })),
  hasUnRead: text, unReadCount: number,
})

export interface BookingSummary {
  count?: Partial<Record<
    'totalCountNum' | 'appCountNum' | 'miniproCountNum' | 'pcCountNum' | 'reservationServiceNum' | 'reservationServiceRate',
    Figure
  >>
  data?: {
    userId: Id
    userName?: string
    total?: Figure
    app?: Figure
    minipro?: Figure
    pc?: Figure
    reservationServiceNum?: Figure
    reservationServiceRate?: Figure
  }[] | null
}
export const bookingSummary = shape<BookingSummary>({}, {
  count: asSent,
  data: list(shape({ userId: number }, {
    userName: text, total: asSent, app: asSent, minipro: asSent, pc: asSent, reservationServiceNum: asSent, reservationServiceRate: asSent,
  })),
})
