import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, ImagePath, YesNo } from '../wire'
import { customer, type Customer } from './customer'

export type ProfileItemType =
  | 'TEXT' | 'RADIO' | 'NUMBER' | 'CHECKBOX' | 'IMG' | 'DATE' | 'DATE_TIME' | 'TIME' | 'SIGN' | 'EXAMPLE_IMG'
  | 'TEXT_INPUT' | 'CHECKBOX_IMG' | 'RADIO_IMG' | 'CUSTOMER_ATTRIBUTE' | 'ATTRIBUTE'

export interface ProfileOption {
  value?: string
  /** Text of the option. Options with pictures and customer attributes have it in `name`. */
  option?: string
  name?: string
  imgSrc?: ImagePath
}
const profileOption = shape<ProfileOption>({}, { value: text, option: text, name: text, imgSrc: text })

/** A part of a text with blanks: fixed text, or a blank that the customer fills in. */
export interface BlankSegment {
  key: 'text' | 'input'
  value?: string
}
export const blankSegment = shape<BlankSegment>({ key: text }, { value: text })

export interface ProfileItem {
  id?: Id
  profileItemId: Id
  title: string
  type: ProfileItemType
  isRequired?: YesNo
  isMultiLine?: YesNo
  placeholder?: string
  options?: ProfileOption[] | null
  inputText?: BlankSegment[] | null
  /** The answer: texts, pictures or values of options. For a text with blanks, `id` is the position of the blank. */
  content?: (string | number | { id: number; name: string } | ProfileOption)[] | null
  css?: Record<string, string> | null
}
const profileItem = shape<ProfileItem>({ profileItemId: number, title: text, type: text }, {
  id: number, isRequired: text, isMultiLine: text, placeholder: text, options: list(profileOption), inputText: list(blankSegment),
  content: asSent, css: asSent,
})

/** A form with questions about a customer, which the merchant has defined. */
export interface ProfileSet {
  id: Id
  name: string
  lastUpdateTs?: EpochMs
  itemList?: ProfileItem[] | null
}
export const profileSet = shape<ProfileSet>({ id: number, name: text }, { lastUpdateTs: time, itemList: list(profileItem) })

export interface ProfileAnswer extends Pick<ProfileItem, 'id' | 'profileItemId' | 'type'> {
  profileSetId: Id
  shopId?: Id
  content: NonNullable<ProfileItem['content']>
  /** "Y" if the customer entered the answer, "N" if an employee did. */
  isScan: YesNo
}

/** A form that a customer has opened by scanning a code. The fields of type `unknown` are sent back with the answers. */
export interface SharedProfile extends ProfileSet {
  merchantId: Id
  createUser?: unknown
  profileSetIdList?: unknown
  customer?: Customer | null
}
export const sharedProfile = shape<SharedProfile, ProfileSet>(
  { merchantId: number }, { createUser: asSent, profileSetIdList: asSent, customer }, profileSet,
)

export interface SharedAnswers extends Pick<SharedProfile, 'merchantId' | 'createUser' | 'profileSetIdList'> {
  customerId: Id
  profileSetId: Id
  itemList: ProfileAnswer[]
}
