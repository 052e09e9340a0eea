import type { Fen } from '../wire'

export interface AutoRule {
  type: string
  months?: number
  days?: number
  min?: number
  max?: number
}

/** The conditions under which a customer counts as a member, or as a member at risk of leaving. */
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

export interface GradeRule {
  type: string
  code?: string
  rulesList?: (AutoRule | DefaultRule)[] | null
  rules?: { remark?: string } | null
}

/** A class of customers, such as "会员" or "敏感肌", and the badge that marks them. */
export interface CustomerClass extends GradeRule {
  code: string
  typeCode: string
  name: string
  shortName: string
  color: string
}
