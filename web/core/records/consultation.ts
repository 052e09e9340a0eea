import { asSent, code, fen, id, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { customer, type Customer } from './customer'
import { named, type Named } from './named'

export interface ConsultedItem extends RecordOf<typeof consultedItem> {}
const consultedItem = shape({
  status: text,
  item: nullable(list<Named>(named)),
  count: optional(number),
  unitPrice: optional(fen),
  amount: optional(fen),
  /** "BILL" if the item comes from a bill. */
  source: optional(text),
  isUnLimitTimes: optional(yesNo),
  medicList: optional(list(shape({ userName: text }))),
})

type Answer = string | number

const answer = asSent<Answer>
export interface ConsultFormItem extends RecordOf<typeof consultFormItem> {}
const consultFormItem = shape({
  id,
  type: code<'TEXT' | 'NUMBER' | 'DATE' | 'TIME' | 'DATE_TIME' | 'RADIO' | 'CHECKBOX' | 'RADIO_IMG' | 'CHECKBOX_IMG'>,
  title: text,
  /** The customer's answers: texts, or the values of the chosen options. */
  content: nullable(list(answer)),
  options: optional(list(shape({ value: answer, option: optional(text), name: optional(text), imgSrc: optional(text) }))),
})

const helper = shape({ userId: id })

export interface Consultation extends RecordOf<typeof consultation> {}
const consultation = shape({
  id,
  arriveStoreType: optional(code<'FIRST_VISIT' | 'FURTHER_VISIT' | 'REEXAMINATION' | 'INTRA_COURSE' | 'RE_CONSUMPTION' | 'OTHER'>),
  /** "SUCCESS" if the customer bought something. */
  status: optional(text),
  amount: optional(fen),
  propertyList: nullable(list(shape({ id: optional(id), status: optional(text), item: nullable(list<Named>(named)) }))),
  billList: nullable(list(shape({ billId: id, billNo: text }))),
  consultNo: optional(text),
  createTs: optional(time),
  shopId: optional(id),
  helpMedicList: nullable(list(helper)),
  consultCondition: optional(text),
})

export interface ConsultationList extends RecordOf<typeof consultationList> {}
export const consultationList = shape({ consultList: nullable(list<Consultation>(consultation)) })

const discussed = shape({ item: optional(list<Named>(named)) })

/** A consultation: the customer comes to the shop to get advice. */
export interface ConsultationDetail extends RecordOf<typeof consultationDetail> {}
export const consultationDetail = shape({
  consultNo: optional(text),
  createTs: optional(time),
  createUser: optional<Named>(named),
  shopId: optional(id),
  reservationId: optional(id),
  consult: optional(shape({ userId: id, userName: text })),
  customer: optional<Customer>(customer),
  propertyList: nullable(list<ConsultedItem>(consultedItem)),
  intentionPropertyList: nullable(list(discussed)),
  recommendedPropertyList: nullable(list(discussed)),
  latentPropertyList: nullable(list(discussed)),
  helpMedicList: nullable(list(helper)),
  consultCondition: optional(text),
  imgs: nullable(list(text)),
  nextFllowTime: optional(time),
  formItems: nullable(list<ConsultFormItem>(consultFormItem)),
})
