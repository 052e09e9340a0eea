import type { Fen, Id, PositionNo, Shop, UserLevel, YesNo } from '../wire'

/** What most records of the merchant's configuration have in common. */
export interface ConfigRecord {
  id: Id
  no?: string
  code?: string
  name: string
}

/** A kind of to-do: its icon, or the one or two letters that stand for it. */
export interface ActionType extends ConfigRecord {
  icon?: string
  shortName?: string
}

export interface Position {
  id: Id
  no: PositionNo
  name: string
  /** Without a shop the name holds for the merchant, without a department for the whole shop. */
  shopId?: Id
  departmentNo?: string
}

/** Departments of different shops may share their numbers. */
export interface Department {
  no: string
  name: string
  shopId?: Id
}

/** Somebody who works at the merchant. Her number is unique in her shop only. */
export interface StaffUser {
  id: Id
  no: string
  name: string
  shopId?: Id
  departmentNo?: string
  avatar?: string
  /** "NORMAL" while she works there. */
  status?: string
  /** The adviser's group she leads or works in, and a second one. */
  groupNo?: string
  groupSubNo?: string
  /** Her positions; each may be in another department. */
  levels?: UserLevel[]
}

/** Somebody who has helped out in another shop lately. */
export interface HelpUserEntry {
  id?: Id
  userId: Id
  /** The shop she came to. */
  shopId: Id
  /** Her own. */
  userShopId: Id
}

/** A text that staff have saved to use again. */
export interface CustomerRemark {
  id: Id
  remark: string
}

/** How the merchant's country writes its numbers. */
export interface InterConfig {
  countryCode?: string
  mobileCode?: string
  /** "N" when mobile numbers are not held against a country's pattern. */
  isLimitMobile?: 'Y' | 'N'
  [field: string]: unknown
}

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

/** Models whose records are described; who needs more of another one adds it here. */
interface DescribedModels {
  merchantInterConfig: InterConfig
  shop: Shop[]
  position: Position[]
  classify: CustomerClass[]
  department: Department[]
  user: StaffUser[]
  helpUser: HelpUserEntry[]
  customerRemark: CustomerRemark[]
  actionType: ActionType[]
  merchantConfig: { id?: Id; educationalCooperation?: YesNo; isMobileUnvisable?: YesNo }[]
  customerGlobalConfig: { id?: Id; customerGrade?: { isEnable?: YesNo } }[]
  customerGradeConfig: (ConfigRecord & { status?: string })[]
}

/** The parts of a merchant's configuration, by the server's names. */
export type MetadataModel =
  | 'merchantInterConfig' | 'merchant' | 'shop' | 'service' | 'goods' | 'pack' | 'propertyUnit' | 'propertyType'
  | 'cardType' | 'room' | 'department' | 'position' | 'billRemark' | 'paymentType' | 'user' | 'userConfig'
  | 'userLevel' | 'userGroup' | 'report' | 'reportKpi' | 'classifyType' | 'classify' | 'tagType' | 'tag' | 'source'
  | 'actionType' | 'customerConfig' | 'queryConfig' | 'logTpl' | 'customerRemark' | 'cashierConfig'
  | 'reservationConfig' | 'reservationUserConfig' | 'reservationPropertyConfig' | 'reservationProperty' | 'role'
  | 'merchantConfig' | 'kpiType' | 'shopModule' | 'propertyDiscountRule' | 'propertyDiscountRuleScheme' | 'profileSet'
  | 'mallItem' | 'userRankingConfig' | 'userReport' | 'helpUser' | 'thdPaymentConfig' | 'serviceAssessments'
  | 'customerInvitationConfig' | 'userManageConfig' | 'wechatConfig' | 'customerGlobalConfig' | 'customerGradeConfig'
  | 'authorityApproval'

export type ModelData<Model extends MetadataModel> = Model extends keyof DescribedModels
  ? DescribedModels[Model]
  : ConfigRecord[]

/** Models as they are held: one that the server didn't send is absent. */
export type Models<Model extends MetadataModel = MetadataModel> = { [Name in Model]?: ModelData<Name> }
