import { list, number, shape, text, type Reader } from '../request/shape'
import type { Id, YesNo } from '../wire'

/*
 * What employees have achieved in a period, with the bills behind it. All figures are in hundredths: amounts in fen, and also counts
 * and hours.
 */

/** Something that was bought or used. A type instead of an interface, so that shops' values can be added to it by their ids. */
export type StatementLine = {
  itemName?: string
  /** Shown instead of `itemName`. */
  itemShortName?: string
  /** "TRIAL" or "BONUS" for trials and gifts. */
  itemType?: string
  isUnLimitTimes?: YesNo
  num?: number
  kpi?: number
}
const statementLine = shape<StatementLine>({}, {
  itemName: text, itemShortName: text, itemType: text, isUnLimitTimes: text, num: number, kpi: number,
})

/** A customer's bill with its lines or, for counts, a single line. */
export type StatementEntry = StatementLine & {
  customerId?: Id
  /** The customer's name. */
  name?: string
  shopId?: Id
  departmentNo?: string
  stage?: string
  classifyCode?: string
  classifySubCode?: string
  classifyThdCode?: string
  billId?: Id
  isRepayment?: YesNo
  total?: number
  workHours?: number
  /** Year, month and day. */
  consumeTime?: number[]
  detail?: StatementLine[]
}
const statementEntry = shape<StatementEntry, StatementLine>({}, {
  customerId: number, name: text, shopId: number, departmentNo: text, stage: text, classifyCode: text, classifySubCode: text,
  classifyThdCode: text, billId: number, isRepayment: text, total: number, workHours: number, consumeTime: list(number<number>),
  detail: list(statementLine),
}, statementLine)

/** The values of the shops by their ids, if the statement is of several shops. */
export type ShopValues = Partial<Record<Id, number>>

/** A figure. With several shops, the first element of `detail` only has the values of the shops. */
export interface EntryFigure {
  total?: number
  detail?: (StatementEntry & ShopValues)[]
}
const entryFigure = shape<EntryFigure>({}, { total: number, detail: list(statementEntry as Reader<StatementEntry & ShopValues>) })

/** The parts that a figure is split into: by kind of sale, or for the goods figure by kind of payment. */
export const partNames = [
  'cashCardPur', 'cashCardRec', 'cashGoods', 'cashService', 'cardGoods', 'cardService', 'bonus', 'card', 'cash', 'other',
] as const
export type PartName = (typeof partNames)[number]
export interface StatementPart {
  total?: number
  detail?: StatementEntry[]
}
const statementPart = shape<StatementPart>({}, { total: number, detail: list(statementEntry) })

type Split = { detail?: StatementEntry[] } & Partial<Record<PartName, StatementPart>>
const split = shape<Split>({}, {
  detail: list(statementEntry), cashCardPur: statementPart, cashCardRec: statementPart, cashGoods: statementPart,
  cashService: statementPart, cardGoods: statementPart, cardService: statementPart, bonus: statementPart, card: statementPart,
  cash: statementPart, other: statementPart,
})

/** A figure that consists of parts. `detail` has one element. */
export interface SplitFigure {
  total?: number
  detail?: (Split & ShopValues)[]
}
const splitFigure = shape<SplitFigure>({}, { total: number, detail: list(split as Reader<Split & ShopValues>) })

/** The figures of a period. The field names are the keys of the KPI types. */
export interface Statement {
  cash?: SplitFigure
  card?: SplitFigure
  commissionFee?: SplitFigure
  goods?: SplitFigure
  consume?: EntryFigure
  manualFee?: EntryFigure
  totalConsumeKpi?: EntryFigure
  customerCount?: EntryFigure
  customerTimes?: EntryFigure
  customerDevelop?: EntryFigure
  customerHold?: EntryFigure
  propertyCount?: EntryFigure
  workHours?: EntryFigure
}
const described = shape<Statement>({}, {
  cash: splitFigure, card: splitFigure, commissionFee: splitFigure, goods: splitFigure, consume: entryFigure, manualFee: entryFigure,
  totalConsumeKpi: entryFigure, customerCount: entryFigure, customerTimes: entryFigure, customerDevelop: entryFigure,
  customerHold: entryFigure, propertyCount: entryFigure, workHours: entryFigure,
})

/** Some servers write `totalConSumeKpi`. */
export const statement: Reader<Statement> = value => {
  const { totalConSumeKpi, ...rest } = (value ?? {}) as Record<string, unknown>
  return described(totalConSumeKpi ? { ...rest, totalConsumeKpi: totalConSumeKpi } : rest, true)
}
