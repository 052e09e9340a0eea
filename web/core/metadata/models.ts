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

/** What shops and departments may use of the merchant's configuration. */
export interface MetadataScheme {
  isDefault?: YesNo
  /** Numbers, codes or ids of the allowed records, by model. */
  dataset?: Partial<Record<MetadataModel, unknown[]>>
  shopBinding?: Id[]
  departmentBinding?: Bindings
}

/** The departments of shops: lists of department numbers by shop id. */
export type Bindings = Record<string, readonly unknown[]>

/** The record types of the models. A model that isn't listed counts as a list of `ConfigRecord`. */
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
  /** How long services take, in quarters of an hour. */
  reservationProperty: { propertyId: Id; newDuration?: number }[]
  /** Whether staff may read and change the service logs of other shops: "N" forbids it. */
  userManageConfig: { enableReadLog?: YesNo; enableEditLog?: YesNo }[]
  /** `writeOffType`: "SUBTRACT_COUPON" if the shop's discount is deducted from the price of group-buy coupons. */
  merchantConfig: { id?: Id; educationalCooperation?: YesNo; isMobileUnvisable?: YesNo; writeOffType?: string }[]
  /** How customers are asked for reviews: for a score, or for one of three grades with the merchant's own names. */
  serviceAssessments: { evaluationMode?: 'COMMENT' | 'SCORE'; ext?: { txtMap?: string[] }[] | null }
  customerGlobalConfig: { id?: Id; customerGrade?: { isEnable?: YesNo } }[]
  customerGradeConfig: (ConfigRecord & { status?: string })[]
  /** "Y" lets staff choose any customer as the inviter of a new one. */
  customerInvitationConfig: { isEnableQueryAll?: YesNo }
  /** The KPI types that the merchant uses, in its order. */
  kpiType: { code: KpiCode; name: string }[]
  /** The templates of staff reports. */
  userReport: ReportTemplate[]
  userRankingConfig: RankingConfig
  /** `mpInfo.appId` is the id of the merchant's mini program. */
  wechatConfig: { mpInfo?: { appId?: string } | null }
  /** Who may decide on an application, by the code of its kind. */
  authorityApproval: { code: string; users?: { id: Id }[] | null }[]
  /** Roles of the approval process, such as "SPR". */
  role: { code: string; userList?: { id: Id }[] | null }[]
  weComTagGroup: { weGroupId: string; weGroupName: string }[]
  weComTag: { weTagId: string; weTagName: string; weGroupId: string }[]
  /** An expiry is emphasised if it is less than this number of days away. */
  stockConfig: { expireDays?: number }[]
}

type SingleModel = {
  [Model in keyof DescribedModels]: DescribedModels[Model] extends readonly unknown[] ? never : Model
}[keyof DescribedModels]

/** Models that are one record. All others are lists. */
export const singleModels: Record<SingleModel, true> = {
  merchantInterConfig: true,
  serviceAssessments: true,
  customerInvitationConfig: true,
  userRankingConfig: true,
  wechatConfig: true,
}

/** The models of a merchant's configuration, by the server's names. */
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

/** Loaded models by name. A model that the server didn't send is missing. */
export type Models<Model extends MetadataModel = MetadataModel> = { [Name in Model]?: ModelData<Name> }
