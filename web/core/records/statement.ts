import { list, number, shape, text, type Reader } from '../request/shape'
import type { Hundredths, Id, YesNo } from '../wire'

/** An item that was bought or used. This is a type and not an interface, because it is combined with `ShopValues`. */
export type StatementLine = {
  itemName?: string
  /** Name to show instead of `itemName`. */
  itemShortName?: string
  itemType?: string
  isUnLimitTimes?: YesNo
  num?: Hundredths
  kpi?: Hundredths
}
const statementLine = shape<StatementLine>({}, {
  itemName: text, itemShortName: text, itemType: text, isUnLimitTimes: text, num: number, kpi: number,
})

/** A bill behind a figure, with its items. For counts such as `customerCount`, an entry is a customer or an item. */
export type StatementEntry = StatementLine & {
  customerId?: Id
  /** Name of the customer. */
  name?: string
  shopId?: Id
  departmentNo?: string
  stage?: string
  classifyCode?: string
  classifySubCode?: string
  classifyThdCode?: string
  billId?: Id
  isRepayment?: YesNo
  total?: Hundredths
  workHours?: Hundredths
  /** Year, month and day. */
  consumeTime?: number[]
  detail?: StatementLine[]
}
const statementEntry = shape<StatementEntry, StatementLine>({}, {
  customerId: number, name: text, shopId: number, departmentNo: text, stage: text, classifyCode: text, classifySubCode: text,
  classifyThdCode: text, billId: number, isRepayment: text, total: number, workHours: number, consumeTime: list(number<number>),
  detail: list(statementLine),
}, statementLine)

/** The figure of each shop, by shop id. Only set if the statement covers several shops. */
type ShopValues = Partial<Record<Id, number>>

/** A figure with its bills. If there are several shops, `detail[0]` also contains the figure of each shop. */
export interface EntryFigure {
  total?: Hundredths
  detail?: (StatementEntry & ShopValues)[]
}
const entryFigure = shape<EntryFigure>({}, { total: number, detail: list(statementEntry as Reader<StatementEntry & ShopValues>) })

/** The parts into which a figure is split: the kinds of sales. Only the figure `goods` is split by payment method. */
export const partNames = [
  'cashCardPur', 'cashCardRec', 'cashGoods', 'cashService', 'cardGoods', 'cardService', 'bonus', 'card', 'cash', 'other',
] as const
export type PartName = (typeof partNames)[number]
interface StatementPart {
  total?: Hundredths
  detail?: StatementEntry[]
}
const statementPart = shape<StatementPart>({}, { total: number, detail: list(statementEntry) })

type Split = { detail?: StatementEntry[] } & Partial<Record<PartName, StatementPart>>
const split = shape<Split>({}, {
  detail: list(statementEntry), cashCardPur: statementPart, cashCardRec: statementPart, cashGoods: statementPart,
  cashService: statementPart, cardGoods: statementPart, cardService: statementPart, bonus: statementPart, card: statementPart,
  cash: statementPart, other: statementPart,
})

/** A figure that is split into parts. `detail` has a single element, which contains the parts. */
export interface SplitFigure {
  total?: Hundredths
  detail?: (Split & ShopValues)[]
}
const splitFigure = shape<SplitFigure>({}, { total: number, detail: list(split as Reader<Split & ShopValues>) })

/** The performance of employees or shops in a period. The field names are KPI types. */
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

/** Reads a statement. Some servers spell `totalConsumeKpi` as `totalConSumeKpi`. */
export const statement: Reader<Statement> = value => {
  const { totalConSumeKpi, ...rest } = (value ?? {}) as Record<string, unknown>
  return described(totalConSumeKpi ? { ...rest, totalConsumeKpi: totalConSumeKpi } : rest, true)
}
