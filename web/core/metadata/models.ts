import { actionType } from '../records/action'
import { discountRule, discountScheme } from '../records/assets'
import { codedRecord, configRecord, customerRemark, interConfig, type ConfigRecord } from '../records/config'
import { customerClass } from '../records/customer-class'
import { cardType, goods, mallItem, pack, propertyType, service } from '../records/items'
import { rankingConfig, type KpiCode } from '../records/kpi'
import { profileSet } from '../records/profile'
import { reportTemplate } from '../records/report'
import { logTemplate } from '../records/service-log'
import { department, room, shop } from '../records/shop'
import { helpUserEntry, position, staffUser } from '../records/staff'
import { asSent, code, id, list, nullable, number, optional, shape, text, yesNo, type RecordOf } from '../request/shape'

export type Bindings = Record<string, readonly unknown[]>

/** Limits the configuration records that some shops or departments can use. */
export interface MetadataScheme extends RecordOf<typeof scheme> {}
const scheme = shape({
  isDefault: optional(yesNo),
  /** Numbers, codes or ids of the records that can be used, by model. */
  dataset: optional(asSent<Partial<Record<MetadataModel, unknown[]>>>),
  shopBinding: optional(list(id)),
  departmentBinding: optional(asSent<Bindings>),
})

const userIds = nullable(list(shape({ id })))

/** How the records of each model are read. Models that aren't listed are lists of `ConfigRecord`. */
const describedModels = {
  merchantInterConfig: interConfig,
  shop: list(shop),
  position: list(position),
  classify: list(customerClass),
  department: list(department),
  user: list(staffUser),
  helpUser: list(helpUserEntry),
  customerRemark: list(customerRemark),
  actionType: list(actionType),
  tag: list(codedRecord),
  tagType: list(codedRecord),
  classifyType: list(codedRecord),
  source: list(codedRecord),
  service: list(service),
  goods: list(goods),
  pack: list(pack),
  propertyType: list(propertyType),
  cardType: list(cardType),
  propertyDiscountRule: list(discountRule),
  propertyDiscountRuleScheme: list(discountScheme),
  room: list(room),
  logTpl: list(logTemplate),
  profileSet: list(profileSet),
  mallItem: list(mallItem),
  paymentType: list(codedRecord),
  scheme: list(scheme),
  customerConfig: list(shape({ enableCustomerProfile: optional(yesNo) })),
  thdPaymentConfig: list(shape({ channel: optional(text), status: optional(text) })),
  reservationConfig: list(
    shape({
      startTime: optional(text),
      endTime: optional(text),
      reservationTimeMode: optional(asSent<number | string>),
      enableReservationOutShift: optional(yesNo),
    }),
  ),
  /** The duration of services in quarters of an hour. */
  reservationProperty: list(shape({ propertyId: id, newDuration: optional(number) })),
  /** "N" if employees can't read or edit service logs of other shops. */
  userManageConfig: list(shape({ enableReadLog: optional(yesNo), enableEditLog: optional(yesNo) })),
  /** If `writeOffType` is "SUBTRACT_COUPON", the shop's discount is deducted from the price of group-buy coupons. */
  merchantConfig: list(
    shape({
      id: optional(id),
      educationalCooperation: optional(yesNo),
      isMobileUnvisable: optional(yesNo),
      writeOffType: optional(text),
    }),
  ),
  /** Whether customers rate a visit with a score or a grade. `txtMap` contains the merchant's names for the grades. */
  serviceAssessments: shape({
    evaluationMode: optional(code<'COMMENT' | 'SCORE'>),
    ext: nullable(list(shape({ txtMap: optional(list(text)) }))),
  }),
  customerGlobalConfig: list(shape({ id: optional(id), customerGrade: optional(shape({ isEnable: optional(yesNo) })) })),
  customerGradeConfig: list(shape({ ...configRecord.fields, status: optional(text) })),
  /** "Y" if employees can choose any customer as the inviter of a new customer. */
  customerInvitationConfig: shape({ isEnableQueryAll: optional(yesNo) }),
  kpiType: list(shape({ code: code<KpiCode>, name: text })),
  userReport: list(reportTemplate),
  userRankingConfig: rankingConfig,
  wechatConfig: shape({ mpInfo: nullable(shape({ appId: optional(text) })) }),
  /** The employees who can approve a kind of operation. */
  authorityApproval: list(shape({ code: text, users: userIds })),
  role: list(shape({ code: text, userList: userIds })),
  weComTagGroup: list(shape({ weGroupId: text, weGroupName: text })),
  weComTag: list(shape({ weTagId: text, weTagName: text, weGroupId: text })),
  /** Products are highlighted if they expire within this number of days. */
  stockConfig: list(shape({ expireDays: optional(number) })),
}
type DescribedModels = { [Model in keyof typeof describedModels]: RecordOf<(typeof describedModels)[Model]> }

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
  | 'merchantInterConfig'
  | 'merchant'
  | 'shop'
  | 'service'
  | 'goods'
  | 'pack'
  | 'propertyUnit'
  | 'propertyType'
  | 'cardType'
  | 'room'
  | 'department'
  | 'position'
  | 'billRemark'
  | 'paymentType'
  | 'user'
  | 'userConfig'
  | 'userLevel'
  | 'userGroup'
  | 'report'
  | 'reportKpi'
  | 'classifyType'
  | 'classify'
  | 'tagType'
  | 'tag'
  | 'source'
  | 'actionType'
  | 'customerConfig'
  | 'queryConfig'
  | 'logTpl'
  | 'customerRemark'
  | 'cashierConfig'
  | 'reservationConfig'
  | 'reservationUserConfig'
  | 'reservationPropertyConfig'
  | 'reservationProperty'
  | 'role'
  | 'merchantConfig'
  | 'kpiType'
  | 'shopModule'
  | 'propertyDiscountRule'
  | 'propertyDiscountRuleScheme'
  | 'profileSet'
  | 'mallItem'
  | 'userRankingConfig'
  | 'userReport'
  | 'helpUser'
  | 'thdPaymentConfig'
  | 'serviceAssessments'
  | 'customerInvitationConfig'
  | 'userManageConfig'
  | 'wechatConfig'
  | 'customerGlobalConfig'
  | 'customerGradeConfig'
  | 'authorityApproval'
  | 'stockConfig'
  | 'scheme'
  | 'weComTag'
  | 'weComTagGroup'

export type ModelData<Model extends MetadataModel> = Model extends keyof DescribedModels ? DescribedModels[Model] : ConfigRecord[]

export type Models<Model extends MetadataModel = MetadataModel> = { [Name in Model]?: ModelData<Name> }

/** Reads the models that the server has sent. */
export const readModels = (content: object): Models =>
  Object.fromEntries(
    Object.entries(content).map(([model, data]) => [
      model,
      data && model in describedModels ? describedModels[model as keyof DescribedModels](data) : data,
    ]),
  )
