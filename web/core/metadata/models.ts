import type { ActionType } from '../records/action'
import type { DiscountRule, DiscountScheme } from '../records/assets'
import type { CodedRecord, ConfigRecord, CustomerRemark, InterConfig } from '../records/config'
import type { CustomerClass } from '../records/customer-class'
import type { CardType, Goods, Pack, PropertyType, Service } from '../records/items'
import type { ProfileSet } from '../records/profile'
import type { LogTemplate } from '../records/service-log'
import type { Department, Room, Shop } from '../records/shop'
import type { HelpUserEntry, Position, StaffUser } from '../records/staff'
import type { Id, YesNo } from '../wire'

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
  customerConfig: { enableCustomerProfile?: YesNo }[]
  thdPaymentConfig: { channel?: string; status?: string }[]
  reservationConfig: { startTime?: string; endTime?: string; reservationTimeMode?: number | string; enableReservationOutShift?: YesNo }[]
  /** How long services take, in quarters of an hour. */
  reservationProperty: { propertyId: Id; newDuration?: number }[]
  userManageConfig: { enableReadLog?: YesNo; enableEditLog?: YesNo }[]
  merchantConfig: { id?: Id; educationalCooperation?: YesNo; isMobileUnvisable?: YesNo }[]
  /** How customers are asked for reviews: for a score, or for one of three grades by the merchant's own names. */
  serviceAssessments: { evaluationMode?: 'COMMENT' | 'SCORE'; ext?: { txtMap?: string[] }[] | null }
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
