import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import { customer, type Customer } from './customer'

export type ProfileItemType =
  | 'TEXT' | 'RADIO' | 'NUMBER' | 'CHECKBOX' | 'IMG' | 'DATE' | 'DATE_TIME' | 'TIME' | 'SIGN' | 'EXAMPLE_IMG'
  | 'TEXT_INPUT' | 'CHECKBOX_IMG' | 'RADIO_IMG' | 'CUSTOMER_ATTRIBUTE' | 'ATTRIBUTE'

export interface ProfileOption {
  value?: string
  /** The label; pictures and customer attributes have it in `name`. */
  option?: string
  name?: string
  imgSrc?: string
}
const profileOption = shape<ProfileOption>({}, { value: text, option: text, name: text, imgSrc: text })

/** A part of a text with blanks. The answer to a blank refers to its index in the list. */
export interface BlankSegment {
  key: 'text' | 'input'
  value?: string
}
export const blankSegment = shape<BlankSegment>({ key: text }, { value: text })

/** A question of a form, with the customer's answer. */
export interface ProfileItem {
  /** Missing until the question has been answered. */
  id?: Id
  profileItemId: Id
  title: string
  type: ProfileItemType
  isRequired?: YesNo
  isMultiLine?: YesNo
  placeholder?: string
  options?: ProfileOption[] | null
  inputText?: BlankSegment[] | null
  /** Texts, paths or values of options; `{ id, name }` for a text with blanks, the options for example pictures. */
  content?: (string | number | { id: number; name: string } | ProfileOption)[] | null
  css?: Record<string, string> | null
}
const profileItem = shape<ProfileItem>({ profileItemId: number, title: text, type: text }, {
  id: number, isRequired: text, isMultiLine: text, placeholder: text, options: list(profileOption), inputText: list(blankSegment),
  content: asSent, css: asSent,
})

/** A form of the merchant for the customers' files ("档案"). */
export interface ProfileSet {
  id: Id
  name: string
  /** When it was last filled in. */
  lastUpdateTs?: EpochMs
  itemList?: ProfileItem[] | null
}
export const profileSet = shape<ProfileSet>({ id: number, name: text }, { lastUpdateTs: time, itemList: list(profileItem) })

export interface ProfileAnswer extends Pick<ProfileItem, 'id' | 'profileItemId' | 'type'> {
  profileSetId: Id
  shopId?: Id
  content: NonNullable<ProfileItem['content']>
  /** "Y" if the customer answered it. */
  isScan: YesNo
}

/** A form that a customer has opened by its code. The untyped fields are sent back unchanged. */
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
