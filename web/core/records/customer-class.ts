import { asSent, list, nullable, optional, shape, text, type RecordOf } from '../request/shape'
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

export interface GradeRule extends RecordOf<typeof gradeRule> {}
export const gradeRule = shape({
  type: text,
  code: optional(text),
  rulesList: nullable(list(asSent<AutoRule | DefaultRule>)),
  rules: nullable(shape({ remark: optional(text) })),
})

/** A class of customers, such as "会员" or "敏感肌", and the badge that marks them. */
export interface CustomerClass extends RecordOf<typeof customerClass> {}
export const customerClass = shape({
  ...gradeRule.fields,
  code: text,
  typeCode: text,
  name: text,
  shortName: text,
  color: text,
})
