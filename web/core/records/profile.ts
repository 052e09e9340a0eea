import { asSent, code, id, list, needed, nullable, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { customer, type Customer } from './customer'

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

/**
 * A part of an answer: a text, a picture, or an option or its value. `{ id, name }` is the text in a blank; `id` is the position of the
 * blank.
 */
type ProfileEntry = string | number | { id: number; name: string } | ProfileOption

export interface ProfileItem extends RecordOf<typeof profileItem> {}
const profileItem = shape({
  id: optional(id),
  profileItemId: id,
  title: text,
  type: code<ProfileItemType>,
  isRequired: optional(yesNo),
  isMultiLine: optional(yesNo),
  placeholder: optional(text),
  options: nullable(list<ProfileOption>(profileOption)),
  inputText: nullable(list<BlankSegment>(blankSegment)),
  content: nullable(asSent<ProfileEntry[]>),
  css: nullable(asSent<Record<string, string>>),
})

/** A form with questions about a customer, which the merchant has defined. */
export interface ProfileSet extends RecordOf<typeof profileSet> {}
export const profileSet = shape({ id, name: text, lastUpdateTs: optional(time), itemList: nullable(list<ProfileItem>(profileItem)) })

export interface ProfileAnswer extends RecordOf<typeof profileAnswer> {}
export const profileAnswer = shape({
  id: optional(id),
  profileItemId: id,
  type: code<ProfileItemType>,
  profileSetId: id,
  shopId: optional(id),
  content: list(asSent<ProfileEntry>),
  /** "Y" if the customer entered the answer, "N" if an employee did. */
  isScan: yesNo,
})

export const profileAnswers = list<ProfileAnswer>(profileAnswer)

/** A form that a customer has opened by scanning a code. The fields of type `unknown` are sent back with the answers. */
export interface SharedProfile extends RecordOf<typeof sharedProfile> {}
export const sharedProfile = shape({
  ...profileSet.fields,
  merchantId: needed(id),
  createUser: optional(asSent<unknown>),
  profileSetIdList: optional(asSent<unknown>),
  customer: nullable<Customer>(customer),
})

export interface SharedAnswers extends RecordOf<typeof sharedAnswers> {}
export const sharedAnswers = shape({
  merchantId: id,
  createUser: optional(asSent<unknown>),
  profileSetIdList: optional(asSent<unknown>),
  customerId: id,
  profileSetId: id,
  itemList: list<ProfileAnswer>(profileAnswer),
})
