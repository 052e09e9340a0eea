import type { EpochMs, Id, YesNo } from '../wire'

/** Figures travel as numbers or as their texts; the rate of actions ends in "%". */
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

/**
 * The logs of a template; "ALL" stands for their sum, "CUSTOMER_TIMES" for the visits, "notFilledNum" for those without a log
 * and "corssFilledNum" for the logs about customers of other shops.
 */
export interface LogCount {
  logTplCode: string
  logTplName: string
  count?: number
  userServiceTimesVOS?: VisitToLog[] | null
}

export interface LogSummary {
  count?: LogCount[] | null
  data?: { userId: Id; userNo: string; userName?: string; detailList?: LogCount[] | null }[] | null
  /** Whether there are annotations that the signed-in person hasn't read. */
  hasUnRead?: YesNo
  unReadCount?: number
}

export interface ReservationSummary {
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

/** A visit about which a member of staff has written, or should. */
export interface VisitToLog {
  userId: Id
  customerId: Id
  billId?: Id
  consumeTime?: EpochMs
  isLog?: YesNo
  /** She has been reminded. */
  isTip?: YesNo
}
