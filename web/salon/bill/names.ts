import type { Bill, BillStaffShare } from '@/core/records/bill'
import type { MetadataModel, Models } from '@/core/metadata/models'
import type { Id } from '@/core/wire'

export const namedModels = ['shop', 'department', 'userGroup', 'user', 'classify'] as const satisfies MetadataModel[]

type Names = Record<string, string | undefined>

/** What the ids, numbers and codes on a bill stand for. */
export function namesIn({ shop = [], department = [], userGroup = [], user = [], classify = [] }: Models) {
  const shops: Names = Object.fromEntries(shop.map(({ id, name }) => [id, name]))
  const ofMerchant = department.filter(({ shopId }) => !shopId)
  return {
    shops,
    /** The merchant's own; shops may use their numbers for others. */
    departments: Object.fromEntries(ofMerchant.map(({ no, name }) => [no, name])) as Names,
    groups: Object.fromEntries(userGroup.map(({ no, name }) => [no, name])) as Names,
    /** By staff number and shop: `201_11`. */
    staff: Object.fromEntries(user.map(({ no, shopId, name }) => [`${no}_${shopId}`, name])) as Names,
    classes: Object.fromEntries(classify.map(each => [each.code, each])),

    /** The shop of a member of staff who came from another one than the bill's. */
    otherShopOf: ({ userShopId }: Pick<BillStaffShare, 'userShopId'>, bill: Bill) =>
      userShopId === bill.shopId ? undefined : shops[userShopId as Id],
  }
}

export type BillNames = ReturnType<typeof namesIn>
