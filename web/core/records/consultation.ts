import type { EpochMs, Fen, Id, YesNo } from '../wire'
import type { Customer } from './customer'

interface Named {
  name: string
}

/** Something that was talked about, and whether she has bought it. */
export interface ConsultedItem {
  status: string
  item?: Named[] | null
  count: number
  unitPrice: Fen
  amount: Fen
  /** "BILL" when it came from a bill. */
  source?: string
  isUnLimitTimes?: YesNo
  medicList?: { userName: string }[]
}

export interface ConsultFormItem {
  id: Id
  type: 'TEXT' | 'NUMBER' | 'DATE' | 'TIME' | 'DATE_TIME' | 'RADIO' | 'CHECKBOX' | 'RADIO_IMG' | 'CHECKBOX_IMG'
  title: string
  /** The answers: texts, or values of the chosen options. */
  content?: (string | number)[] | null
  options?: { value: string | number; option?: string; name?: string; imgSrc?: string }[]
}

/** A visit for advice, as the list of a customer's has it. */
export interface Consultation extends Pick<ConsultationDetail, 'consultNo' | 'createTs' | 'shopId' | 'helpMedicList' | 'consultCondition'> {
  id: Id
  arriveStoreType?: 'FIRST_VISIT' | 'FURTHER_VISIT' | 'REEXAMINATION' | 'INTRA_COURSE' | 'RE_CONSUMPTION' | 'OTHER'
  /** "SUCCESS" when she has bought something, which holds for each item too. */
  status?: string
  amount?: Fen
  propertyList?: { id?: Id; status?: string; item?: Named[] | null }[] | null
  billList?: { billId: Id; billNo: string }[] | null
}

/** What was talked about with a customer who came for advice. */
export interface ConsultationDetail {
  consultNo?: string
  createTs?: EpochMs
  createUser?: Named
  /** 0 for none. */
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
  imgs?: string[] | null
  /** Written so. */
  nextFllowTime?: EpochMs
  formItems?: ConsultFormItem[] | null
}
