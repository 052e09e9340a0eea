import type { ActionType } from '../records/action'
import type { DiscountRule, DiscountScheme } from '../records/assets'
import type { CodedRecord, ConfigRecord, CustomerRemark, InterConfig } from '../records/config'
import type { CustomerClass } from '../records/customer-class'
import type { CardType, Goods, MallItem, Pack, PropertyType, Service } from '../records/items'
import type { KpiCode, RankingConfig } from '../records/kpi'
import type { ProfileSet } from '../records/profile'
import type { ReportTemplate } from '../records/report'
import type { LogTemplate } from '../records/service-log'
import type { Department, Room, Shop } from '../records/shop'
import type { HelpUserEntry, Position, StaffUser } from '../records/staff'
import type { Id, YesNo } from '../wire'

/** Limits the configuration records that some shops or departments can use. */
export interface MetadataScheme {
  isDefault?: YesNo
  /** Numbers, codes or ids of the records that can be used, by model. */
  dataset?: Partial<Record<MetadataModel, unknown[]>>
  shopBinding?: Id[]
  departmentBinding?: Bindings
}

export type Bindings = Record<string, readonly unknown[]>

/** The record type of each model. Models that aren't listed are lists of `ConfigRecord`. */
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
  tag: CodedRecord[]
  tagType: CodedRecord[]
  classifyType: CodedRecord[]
  source: CodedRecord[]
  service: Service[]
  goods: Goods[]
  pack: Pack[]
  propertyType: PropertyType[]
  cardType: CardType[]
  propertyDiscountRule: DiscountRule[]
  propertyDiscountRuleScheme: DiscountScheme[]
  room: Room[]
  logTpl: LogTemplate[]
  profileSet: ProfileSet[]
  mallItem: MallItem[]
  paymentType: CodedRecord[]
  scheme: MetadataScheme[]
  customerConfig: { enableCustomerProfile?: YesNo }[]
  thdPaymentConfig: { channel?: string; status?: string }[]
  reservationConfig: { startTime?: string; endTime?: string; reservationTimeMode?: number | string; enableReservationOutShift?: YesNo }[]
  /** The duration of services in quarters of an hour. */
  reservationProperty: { propertyId: Id; newDuration?: number }[]
  /** "N" if employees can't read or edit service logs of other shops. */
  userManageConfig: { enableReadLog?: YesNo; enableEditLog?: YesNo }[]
  /** If `writeOffType` is "SUBTRACT_COUPON", the shop's discount is deducted from the price of group-buy coupons. */
  merchantConfig: { id?: Id; educationalCooperation?: YesNo; isMobileUnvisable?: YesNo; writeOffType?: string }[]
  /** Whether customers rate a visit with a score or a grade. `txtMap` contains the merchant's names for the grades. */
  serviceAssessments: { evaluationMode?: 'COMMENT' | 'SCORE'; ext?: { txtMap?: string[] }[] | null }
  customerGlobalConfig: { id?: Id; customerGrade?: { isEnable?: YesNo } }[]
  customerGradeConfig: (ConfigRecord & { status?: string })[]
  /** "Y" if employees can choose any customer as the inviter of a new customer. */
  customerInvitationConfig: { isEnableQueryAll?: YesNo }
  kpiType: { code: KpiCode; name: string }[]
  userReport: ReportTemplate[]
  userRankingConfig: RankingConfig
  wechatConfig: { mpInfo?: { appId?: string } | null }
  /** The employees who can approve a kind of operation. */
  authorityApproval: { code: string; users?: { id: Id }[] | null }[]
  role: { code: string; userList?: { id: Id }[] | null }[]
  weComTagGroup: { weGroupId: string; weGroupName: string }[]
  weComTag: { weTagId: string; weTagName: string; weGroupId: string }[]
  /** Products are highlighted if they expire within this number of days. */
  stockConfig: { expireDays?: number }[]
}

type SingleModel = {
  [Model in keyof DescribedModels]: DescribedModels[Model] extends readonly unknown[] ? never : Model
}[keyof DescribedModels]

export const singleModels: Record<SingleModel, true> = {
  merchantInterConfig: true,
  serviceAssessments: true,
  customerInvitationConfig: true,
  userRankingConfig: true,
  wechatConfig: true,
}

/** The names of the models in the merchant's configuration. */
export type MetadataModel =
  | 'merchantInterConfig' | 'merchant' | 'shop' | 'service' | 'goods' | 'pack' | 'propertyUnit' | 'propertyType'
  | 'cardType' | 'room' | 'department' | 'position' | 'billRemark' | 'paymentType' | 'user' | 'userConfig'
  | 'userLevel' | 'userGroup' | 'report' | 'reportKpi' | 'classifyType' | 'classify' | 'tagType' | 'tag' | 'source'
  | 'actionType' | 'customerConfig' | 'queryConfig' | 'logTpl' | 'customerRemark' | 'cashierConfig'
  | 'reservationConfig' | 'reservationUserConfig' | 'reservationPropertyConfig' | 'reservationProperty' | 'role'
  | 'merchantConfig' | 'kpiType' | 'shopModule' | 'propertyDiscountRule' | 'propertyDiscountRuleScheme' | 'profileSet'
  | 'mallItem' | 'userRankingConfig' | 'userReport' | 'helpUser' | 'thdPaymentConfig' | 'serviceAssessments'
  | 'customerInvitationConfig' | 'userManageConfig' | 'wechatConfig' | 'customerGlobalConfig' | 'customerGradeConfig'
  | 'authorityApproval' | 'stockConfig' | 'scheme' | 'weComTag' | 'weComTagGroup'

export type ModelData<Model extends MetadataModel> = Model extends keyof DescribedModels
  ? DescribedModels[Model]
  : ConfigRecord[]

export type Models<Model extends MetadataModel = MetadataModel> = { [Name in Model]?: ModelData<Name> }
