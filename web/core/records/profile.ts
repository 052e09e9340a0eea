import type { EpochMs, Id, YesNo } from '../wire'
import type { Customer } from './customer'

export type ProfileItemType =
  | 'TEXT' | 'RADIO' | 'NUMBER' | 'CHECKBOX' | 'IMG' | 'DATE' | 'DATE_TIME' | 'TIME' | 'SIGN' | 'EXAMPLE_IMG'
  | 'TEXT_INPUT' | 'CHECKBOX_IMG' | 'RADIO_IMG' | 'CUSTOMER_ATTRIBUTE' | 'ATTRIBUTE'

export interface ProfileOption {
  value?: string
  /** The label of a choice; pictures and customer attributes have theirs in `name`. */
  option?: string
  name?: string
  imgSrc?: string
}

/** A part of a text with blanks; a blank's answer names its place in the list. */
export interface BlankSegment {
  key: 'text' | 'input'
  value?: string
}

/** One question of a form, with what the customer has answered. */
export interface ProfileItem {
  /** Absent until it has been answered. */
  id?: Id
  profileItemId: Id
  title: string
  type: ProfileItemType
  isRequired?: YesNo
  isMultiLine?: YesNo
  placeholder?: string
  options?: ProfileOption[] | null
  inputText?: BlankSegment[] | null
  /** Texts, paths, values of options; of a text with blanks `{ id, name }`, of example pictures the options. */
  content?: (string | number | { id: number; name: string } | ProfileOption)[] | null
  css?: Record<string, string> | null
}

/** A form that the merchant has made for the customers' files ("档案"). */
export interface ProfileSet {
  id: Id
  name: string
  /** When it was last filled in. */
  lastUpdateTs?: EpochMs
  itemList?: ProfileItem[] | null
}

export interface ProfileAnswer extends Pick<ProfileItem, 'id' | 'profileItemId' | 'type'> {
  profileSetId: Id
  shopId?: Id
  content: NonNullable<ProfileItem['content']>
  /** The customer has answered it herself. */
  isScan: YesNo
}

/** A form that a customer has opened by its code, to fill it in herself. What isn't hers to fill in goes back unchanged. */
export interface SharedProfile extends ProfileSet {
  merchantId: Id
  createUser?: unknown
  profileSetIdList?: unknown
  customer?: Customer | null
}

export interface SharedAnswers extends Pick<SharedProfile, 'merchantId' | 'createUser' | 'profileSetIdList'> {
  customerId: Id
  profileSetId: Id
  itemList: ProfileAnswer[]
}
