import { list, number, shape, text, time, type Reader } from '../request/shape'
import type { EpochMs, Fen, Id, ImagePath, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import { named, type Named } from './named'

export interface ConsultedItem {
  status: string
  item?: Named[] | null
  count: number
  unitPrice: Fen
  amount: Fen
  /** "BILL" if the item comes from a bill. */
  source?: string
  isUnLimitTimes?: YesNo
  medicList?: { userName: string }[]
}
const consultedItem = shape<ConsultedItem>({ status: text, count: number, unitPrice: number, amount: number }, {
  item: list(named), source: text, isUnLimitTimes: text, medicList: list(shape({ userName: text }, {})),
})

type Answer = string | number

export interface ConsultFormItem {
  id: Id
  type: 'TEXT' | 'NUMBER' | 'DATE' | 'TIME' | 'DATE_TIME' | 'RADIO' | 'CHECKBOX' | 'RADIO_IMG' | 'CHECKBOX_IMG'
  title: string
  /** The customer's answers: texts, or the values of the chosen options. */
  content?: Answer[] | null
  options?: { value: Answer; option?: string; name?: string; imgSrc?: string }[]
}
const answer = ((value: unknown) => value) as Reader<Answer>
const consultFormItem = shape<ConsultFormItem>({ id: number, type: text, title: text }, {
  content: list(answer), options: list(shape({ value: answer }, { option: text, name: text, imgSrc: text })),
})

export interface Consultation extends Pick<ConsultationDetail, 'consultNo' | 'createTs' | 'shopId' | 'helpMedicList' | 'consultCondition'> {
  id: Id
  arriveStoreType?: 'FIRST_VISIT' | 'FURTHER_VISIT' | 'REEXAMINATION' | 'INTRA_COURSE' | 'RE_CONSUMPTION' | 'OTHER'
  /** "SUCCESS" if the customer bought something. */
  status?: string
  amount?: Fen
  propertyList?: { id?: Id; status?: string; item?: Named[] | null }[] | null
  billList?: { billId: Id; billNo: string }[] | null
}
const helper = shape<{ userId: Id }>({ userId: number }, {})
const consultation = shape<Consultation>({ id: number }, {
  consultNo: text, createTs: time, shopId: number, helpMedicList: list(helper), consultCondition: text, arriveStoreType: text, status: text,
  amount: number, propertyList: list(shape({}, { id: number, status: text, item: list(named) })),
  billList: list(shape({ billId: number, billNo: text }, {})),
})

export interface ConsultationList {
  consultList?: Consultation[] | null
}
export const consultationList = shape<ConsultationList>({}, { consultList: list(consultation) })

/** A consultation: the customer comes to the shop to get advice. */
export interface ConsultationDetail {
  consultNo?: string
  createTs?: EpochMs
  createUser?: Named
  shopId?: Id
  reservationId?: Id
  consult?: { userId: Id; userName: string }
  customer?: Customer
  propertyList?: ConsultedItem[] | null
  intentionPropertyList?: { item?: Named[] }[] | null
  recommendedPropertyList?: { item?: Named[] }[] | null
  latentPropertyList?: { item?: Named[] }[] | null
  helpMedicList?: { userId: Id }[] | null
  consultCondition?: string
  imgs?: ImagePath[] | null
  nextFllowTime?: EpochMs
  formItems?: ConsultFormItem[] | null
}
const discussed = shape<{ item?: Named[] }>({}, { item: list(named) })
export const consultationDetail = shape<ConsultationDetail>({}, {
  consultNo: text, createTs: time, createUser: named, shopId: number, reservationId: number,
  consult: shape({ userId: number, userName: text }, {}), customer, propertyList: list(consultedItem), intentionPropertyList: list(discussed),
  recommendedPropertyList: list(discussed), latentPropertyList: list(discussed), helpMedicList: list(helper), consultCondition: text,
  imgs: list(text), nextFllowTime: time, formItems: list(consultFormItem),
})
