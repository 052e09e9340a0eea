import { asSent, code, id, list, nullable, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import type { Id, YesNo } from '../wire'
import { customer } from './customer'

export type ProfileItemType =
  | 'TEXT'
  | 'RADIO'
  | 'NUMBER'
  | 'CHECKBOX'
  | 'IMG'
  | 'DATE'
  | 'DATE_TIME'
  | 'TIME'
  | 'SIGN'
  | 'EXAMPLE_IMG'
  | 'TEXT_INPUT'
  | 'CHECKBOX_IMG'
  | 'RADIO_IMG'
  | 'CUSTOMER_ATTRIBUTE'
  | 'ATTRIBUTE'

export interface ProfileOption extends RecordOf<typeof profileOption> {}
const profileOption = shape({
  value: optional(text),
  /** Text of the option. Options with pictures and customer attributes have it in `name`. */
  option: optional(text),
  name: optional(text),
  imgSrc: optional(text),
})

/** A part of a text with blanks: fixed text, or a blank that the customer fills in. */
export interface BlankSegment extends RecordOf<typeof blankSegment> {}
export const blankSegment = shape({ key: code<'text' | 'input'>, value: optional(text) })

export interface ProfileItem extends RecordOf<typeof profileItem> {}
const profileItem = shape({
  id: optional(id),
  profileItemId: id,
  title: text,
  type: code<ProfileItemType>,
  isRequired: optional(yesNo),
  isMultiLine: optional(yesNo),
  placeholder: optional(text),
  options: nullable(list(profileOption)),
  inputText: nullable(list(blankSegment)),
  /** The answer: texts, pictures or values of options. For a text with blanks, `id` is the position of the blank. */
  content: nullable(asSent<(string | number | { id: number; name: string } | ProfileOption)[]>),
  css: nullable(asSent<Record<string, string>>),
})

/** A form with questions about a customer, which the merchant has defined. */
export interface ProfileSet extends RecordOf<typeof profileSet> {}
export const profileSet = shape({ id, name: text, lastUpdateTs: optional(time), itemList: nullable(list(profileItem)) })

export interface ProfileAnswer extends Pick<ProfileItem, 'id' | 'profileItemId' | 'type'> {
  profileSetId: Id
  shopId?: Id
  content: NonNullable<ProfileItem['content']>
  /** "Y" if the customer entered the answer, "N" if an employee did. */
  isScan: YesNo
}

/** A form that a customer has opened by scanning a code. The fields of type `unknown` are sent back with the answers. */
export interface SharedProfile extends RecordOf<typeof sharedProfile> {}
export const sharedProfile = shape({
  ...profileSet.fields,
  merchantId: id,
  createUser: optional(asSent<unknown>),
  profileSetIdList: optional(asSent<unknown>),
  customer: nullable(customer),
})

export interface SharedAnswers extends Pick<SharedProfile, 'merchantId' | 'createUser' | 'profileSetIdList'> {
  customerId: Id
  profileSetId: Id
  itemList: ProfileAnswer[]
}
