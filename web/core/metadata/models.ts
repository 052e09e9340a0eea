import type { ActionType } from '../records/action'
import type { ConfigRecord, CustomerRemark, InterConfig } from '../records/config'
import type { CustomerClass } from '../records/customer-class'
import type { Department, Shop } from '../records/shop'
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
