import { asSent, id, list, number, optional, shape, text, yesNo, type Reader, type RecordOf } from '@/core/request/shape'
import type { Id } from '@/core/wire'
import type { EntryDay } from './entry-days'

/** An item that was bought or used. */
export interface StatementLine extends RecordOf<typeof statementLine> {}
const statementLine = shape({
  itemName: optional(text),
  /** Name to show instead of `itemName`. */
  itemShortName: optional(text),
  itemType: optional(text),
  isUnLimitTimes: optional(yesNo),
  num: optional(number),
  kpi: optional(number),
})

/** An entry that counts towards a figure: a bill with its items or, for counts such as `customerCount`, a customer or an item. */
export interface StatementEntry extends RecordOf<typeof statementEntry> {}
const statementEntry = shape({
  ...statementLine.fields,
  customerId: optional(id),
  /** Name of the customer. */
  name: optional(text),
  shopId: optional(id),
  departmentNo: optional(text),
  stage: optional(text),
  classifyCode: optional(text),
  classifySubCode: optional(text),
  classifyThdCode: optional(text),
  billId: optional(id),
  isRepayment: optional(yesNo),
  total: optional(number),
  workHours: optional(number),
  /** Year, month and day. */
  consumeTime: optional(list(number)),
  detail: optional(list<StatementLine>(statementLine)),
})

export const readEntries = list<StatementEntry>(statementEntry)

/**
 * The fields with the entries of a figure. The server sends them in `detail`. When the reply is parsed, `packEntries` moves them to
 * `days`.
 */
const entryFields = { detail: optional(asSent<StatementEntry[]>), days: optional(asSent<EntryDay[]>) }

/** The figure of each shop, by shop id. Only set if the statement covers several shops. */
type ShopValues = Partial<Record<Id, number>>

/** A figure with its bills. If there are several shops, `detail[0]` also contains the figure of each shop. */
export interface EntryFigure extends RecordOf<typeof entryFigure> {}
const entryFigure = shape({
  ...entryFields,
  total: optional(number),
  detail: optional(asSent<(StatementEntry & ShopValues)[]>),
})

/** The parts of figures. The figure `goods` is split by payment method, all others by kind of sale. */
export const partNames = [
  'cashCardPur',
  'cashCardRec',
  'cashGoods',
  'cashService',
  'cardGoods',
  'cardService',
  'bonus',
  'card',
  'cash',
  'other',
] as const
export type PartName = (typeof partNames)[number]

const statementPart = shape({ ...entryFields, total: optional(number) })

interface Split extends RecordOf<typeof split> {}
const split = shape({
  ...entryFields,
  cashCardPur: optional(statementPart),
  cashCardRec: optional(statementPart),
  cashGoods: optional(statementPart),
  cashService: optional(statementPart),
  cardGoods: optional(statementPart),
  cardService: optional(statementPart),
  bonus: optional(statementPart),
  card: optional(statementPart),
  cash: optional(statementPart),
  other: optional(statementPart),
})

/** A figure that is split into parts. `detail` has a single element, which contains the parts. */
export interface SplitFigure extends RecordOf<typeof splitFigure> {}
const splitFigure = shape({ total: optional(number), detail: optional(list(split as Reader<Split & ShopValues>)) })

/** The performance of employees or shops in a period. The field names are KPI types. */
export interface Statement extends RecordOf<typeof described> {}
const described = shape({
  cash: optional<SplitFigure>(splitFigure),
  card: optional<SplitFigure>(splitFigure),
  commissionFee: optional<SplitFigure>(splitFigure),
  goods: optional<SplitFigure>(splitFigure),
  consume: optional<EntryFigure>(entryFigure),
  manualFee: optional<EntryFigure>(entryFigure),
  totalConsumeKpi: optional<EntryFigure>(entryFigure),
  customerCount: optional<EntryFigure>(entryFigure),
  customerTimes: optional<EntryFigure>(entryFigure),
  customerDevelop: optional<EntryFigure>(entryFigure),
  customerHold: optional<EntryFigure>(entryFigure),
  propertyCount: optional<EntryFigure>(entryFigure),
  workHours: optional<EntryFigure>(entryFigure),
})

/** Reads a statement. Some servers spell `totalConsumeKpi` as `totalConSumeKpi`. */
export const statement: Reader<Statement> = value => {
  const { totalConSumeKpi, ...rest } = (value ?? {}) as Record<string, unknown>
  return described(totalConSumeKpi ? { ...rest, totalConsumeKpi: totalConSumeKpi } : rest, true)
}
