import type { Department, Shop } from '@/core/records/shop'
import type { HelpUserEntry, Position, PositionNo, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

/** What one chooses from: lists of the merchant's metadata. */
export interface OrgLists {
  shop?: Shop[]
  department?: Department[]
  position?: Position[]
  user?: StaffUser[]
  helpUser?: HelpUserEntry[]
}

/** A member of staff as she was chosen: in one of her positions. */
export interface SelectedEmployee {
  name: string
  userId: Id
  positionNo: PositionNo
  positionName: string
  departmentNo: string
  departmentName: string
  /** The field that the page knows staff by, as text: mostly `no`. */
  [nodeKey: string]: unknown
}

export interface OrgSelection {
  /** Ids: of one shop as a text, which is empty for none; of several as numbers. */
  shop: (Id | string)[]
  department: Pick<Department, 'no' | 'name'>[]
  user: SelectedEmployee[]
}

/** Somebody a page knows as chosen: as she was chosen here, as she is listed, or the signed-in person. */
export interface ChosenStaff {
  id?: Id
  userId?: Id
  name?: string
  no?: string
  positionNo?: PositionNo
  levels?: { positionNo: PositionNo }[]
}

/** A selection to start from. Pages hold shops as records or as ids. */
export interface OrgDefaults {
  shop?: readonly (Id | string | { id: Id | string })[] | null
  department?: readonly { no: string }[] | null
  user?: readonly ChosenStaff[] | null
}

/** The staff member's own WeChat friends, who belong to no shop. */
export const myFriends = { id: '-999', name: '我的好友' }

/** Ids arrive as numbers and as texts. */
export const same = (one: unknown, other: unknown) => String(one ?? '') === String(other ?? '')

/** The name of the first record of that number that has one. */
export const nameOf = (list: readonly { no?: string; name: string }[] | undefined, no?: string) =>
  list?.find(each => same(each.no, no) && each.name)?.name ?? ''

/** The departments of some shops, each number once. */
export function departmentsOf(shops: readonly (Id | string)[], departments: readonly Department[] = []) {
  const found = new Map<string, Department>()
  for (const shop of shops) {
    for (const department of departments) {
      if (same(department.shopId, shop) && !found.has(department.no)) found.set(department.no, department)
    }
  }
  return [...found.values()]
}
