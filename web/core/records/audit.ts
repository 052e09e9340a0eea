import { asSent, id, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'

/** A number, which the server may send as text. Rates end in "%". */
export type AuditFigure = number | string

export interface ActionSummary extends RecordOf<typeof actionSummary> {}
export const actionSummary = shape({
  count: optional(
    asSent<Partial<Record<'totalCountNum' | 'newCountNum' | 'finishedCountNum' | 'unFinishedCountNum' | 'finishedCountRate', AuditFigure>>>,
  ),
  data: nullable(
    list(
      shape({
        userNo: text,
        userName: optional(text),
        totalNum: optional(asSent<AuditFigure>),
        newNum: optional(asSent<AuditFigure>),
        finishedNum: optional(asSent<AuditFigure>),
        unFinishedNum: optional(asSent<AuditFigure>),
      }),
    ),
  ),
})

export interface VisitToLog extends RecordOf<typeof visitToLog> {}
export const visitToLog = shape({
  userId: id,
  customerId: id,
  billId: optional(id),
  consumeTime: optional(time),
  isLog: optional(yesNo),
  isTip: optional(yesNo),
})

/**
 * The number of service logs that were written with a template. Some codes aren't templates but other counts: "ALL" for
 * all logs, "CUSTOMER_TIMES" for the visits, "notFilledNum" for visits without a log, "corssFilledNum" for logs about
 * customers of other shops.
 */
export interface LogCount extends RecordOf<typeof logCount> {}
const logCount = shape({
  logTplCode: text,
  logTplName: text,
  count: optional(number),
  userServiceTimesVOS: nullable(list<VisitToLog>(visitToLog)),
})

export interface LogSummary extends RecordOf<typeof logSummary> {}
export const logSummary = shape({
  count: nullable(list<LogCount>(logCount)),
  data: nullable(list(shape({ userId: id, userNo: text, userName: optional(text), detailList: nullable(list<LogCount>(logCount)) }))),
  hasUnRead: optional(yesNo),
  unReadCount: optional(number),
})

export interface BookingSummary extends RecordOf<typeof bookingSummary> {}
export const bookingSummary = shape({
  count: optional(
    asSent<
      Partial<
        Record<
          'totalCountNum' | 'appCountNum' | 'miniproCountNum' | 'pcCountNum' | 'reservationServiceNum' | 'reservationServiceRate',
          AuditFigure
        >
      >
    >,
  ),
  data: nullable(
    list(
      shape({
        userId: id,
        userName: optional(text),
        total: optional(asSent<AuditFigure>),
        app: optional(asSent<AuditFigure>),
        minipro: optional(asSent<AuditFigure>),
        pc: optional(asSent<AuditFigure>),
        reservationServiceNum: optional(asSent<AuditFigure>),
        reservationServiceRate: optional(asSent<AuditFigure>),
      }),
    ),
  ),
})
