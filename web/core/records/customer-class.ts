import type { Fen } from '../wire'

/** One condition under which the server puts a customer into a grade by itself. */
export interface AutoRule {
  type: string
  months?: number
  days?: number
  min?: number
  max?: number
}

/** What makes a customer a member, or puts her at risk. */
export interface DefaultRule {
  remark?: string
  ltBalance?: Fen
  ltTimes?: number
  ruleType?: string
  itemNos?: string[] | null
  packageNos?: string[] | null
  cardTypeNos?: string[] | null
  oneBillAmount?: Fen
  cashAmount?: Fen
}

/** An entry of the merchant's customer grades. */
export interface GradeRule {
  type: string
  code?: string
  rulesList?: (AutoRule | DefaultRule)[] | null
  rules?: { remark?: string } | null
}

/** A kind of customer, such as "会员" or "敏感肌", and the badge that stands for it. */
export interface CustomerClass extends GradeRule {
  code: string
  /** The code of its `classifyType`. */
  typeCode: string
  name: string
  shortName: string
  color: string
}
