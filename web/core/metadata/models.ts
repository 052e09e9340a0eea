import { actionType, type ActionType } from '../records/action'
import { discountRule, discountScheme, type DiscountScheme, type DiscountRule } from '../records/assets'
import {
  codedRecord,
  configRecord,
  customerRemark,
  interConfig,
  type ConfigRecord,
  type CustomerRemark,
  type CodedRecord,
} from '../records/config'
import { customerClass, type CustomerClass } from '../records/customer-class'
import {
  cardType,
  goods,
  mallItem,
  pack,
  propertyType,
  service,
  type CardType,
  type MallItem,
  type Service,
  type PropertyType,
  type Pack,
  type Goods,
} from '../records/items'
import { rankingConfig, type KpiCode } from '../records/kpi'
import { profileSet, type ProfileSet } from '../records/profile'
import { reportTemplate, type ReportTemplate } from '../records/report'
import { logTemplate, type LogTemplate } from '../records/service-log'
import { department, room, shop, type Shop, type Room, type Department } from '../records/shop'
import { helpUserEntry, position, staffUser, type StaffUser, type HelpUserEntry, type Position } from '../records/staff'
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

/** Descriptions of the models, for reading their records. Models that aren't listed are lists of `ConfigRecord`. */
const describedModels = {
  merchantInterConfig: interConfig,
  shop: list<Shop>(shop),
  position: list<Position>(position),
  classify: list<CustomerClass>(customerClass),
  department: list<Department>(department),
  user: list<StaffUser>(staffUser),
  helpUser: list<HelpUserEntry>(helpUserEntry),
  customerRemark: list<CustomerRemark>(customerRemark),
  actionType: list<ActionType>(actionType),
  tag: list<CodedRecord>(codedRecord),
  tagType: list<CodedRecord>(codedRecord),
  classifyType: list<CodedRecord>(codedRecord),
  source: list<CodedRecord>(codedRecord),
  service: list<Service>(service),
  goods: list<Goods>(goods),
  pack: list<Pack>(pack),
  propertyType: list<PropertyType>(propertyType),
  cardType: list<CardType>(cardType),
  propertyDiscountRule: list<DiscountRule>(discountRule),
  propertyDiscountRuleScheme: list<DiscountScheme>(discountScheme),
  room: list<Room>(room),
  logTpl: list<LogTemplate>(logTemplate),
  profileSet: list<ProfileSet>(profileSet),
  mallItem: list<MallItem>(mallItem),
  paymentType: list<CodedRecord>(codedRecord),
  scheme: list<MetadataScheme>(scheme),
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
  userReport: list<ReportTemplate>(reportTemplate),
  userRankingConfig: rankingConfig,
  wechatConfig: shape({ mpInfo: nullable(shape({ appId: optional(text) })) }),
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

export const readModels = (content: object): Models =>
  Object.fromEntries(
    Object.entries(content).map(([model, data]) => [
      model,
      model in describedModels ? describedModels[model as keyof DescribedModels](data) : data,
    ]),
  )
