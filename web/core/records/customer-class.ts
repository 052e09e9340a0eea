import type { Fen } from '../wire'

/** A condition for the server to assign a grade to a customer. */
export interface AutoRule {
  type: string
  months?: number
  days?: number
  min?: number
  max?: number
}

/** The conditions for being a member, or a member at risk of leaving. */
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

/** A customer grade of the merchant. */
export interface GradeRule {
  type: string
  code?: string
  rulesList?: (AutoRule | DefaultRule)[] | null
  rules?: { remark?: string } | null
}

/** A class of customers, such as "会员" or "敏感肌", and its badge. */
export interface CustomerClass extends GradeRule {
  code: string
  /** Code of its `classifyType`. */
  typeCode: string
  name: string
  shortName: string
  color: string
}
