import { isSameId } from '@/core/format/values'
import type { Department, Shop } from '@/core/records/shop'
import type { HelpUserEntry, Position, PositionNo, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

export interface OrgLists {
  shop?: Shop[]
  department?: Department[]
  position?: Position[]
  user?: StaffUser[]
  helpUser?: HelpUserEntry[]
}

export interface SelectedEmployee {
  name: string
  userId: Id
  positionNo: PositionNo
  positionName: string
  departmentNo: string
  departmentName: string
  /** The employee's id or number as a text. `nodeKey` is the name of the field, usually `no`. */
  [nodeKey: string]: unknown
}

export interface OrgSelection {
  /** Ids of the chosen shops. If only one shop can be chosen, the list contains its id as a text, or "" without a choice. */
  shop: (Id | string)[]
  department: Pick<Department, 'no' | 'name'>[]
  user: SelectedEmployee[]
}

/** A chosen employee. Only some fields are set, because the record can come from this selector, a list or the session. */
export interface ChosenStaff {
  id?: Id
  userId?: Id
  name?: string
  no?: string
  positionNo?: PositionNo
  levels?: { positionNo: PositionNo }[]
}

export interface OrgDefaults {
  shop?: readonly (Id | string | { id: Id | string })[] | null
  department?: readonly { no: string }[] | null
  user?: readonly ChosenStaff[] | null
}

/** Option for the user's own WeCom contacts, which don't belong to a shop. */
export const myFriends = { id: '-999', name: '我的好友' }

export const nameOf = (list: readonly { no?: string; name: string }[] | undefined, no?: string) =>
  list?.find(each => isSameId(each.no, no) && each.name)?.name ?? ''

export function departmentsOf(shops: readonly (Id | string)[], departments: readonly Department[] = []) {
  const found = new Map<string, Department>()
  for (const shop of shops) {
    for (const department of departments) {
      if (isSameId(department.shopId, shop) && !found.has(department.no)) found.set(department.no, department)
    }
  }
  return [...found.values()]
}
