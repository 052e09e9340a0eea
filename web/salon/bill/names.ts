import type { Bill, BillStaffShare } from '@/core/records/bill'
import type { MetadataModel, Models } from '@/core/metadata/models'
import type { Id } from '@/core/wire'

export const namedModels = ['shop', 'department', 'userGroup', 'user', 'classify'] as const satisfies MetadataModel[]

type Names = Record<string, string | undefined>

/** Returns the names of what a bill refers to by id, number or code. */
export function namesIn({ shop = [], department = [], userGroup = [], user = [], classify = [] }: Models) {
  const shops: Names = Object.fromEntries(shop.map(({ id, name }) => [id, name]))
  const ofMerchant = department.filter(({ shopId }) => !shopId)
  return {
    shops,
    /** Departments of the merchant. Shops may use the same numbers for their own. */
    departments: Object.fromEntries(ofMerchant.map(({ no, name }) => [no, name])) as Names,
    groups: Object.fromEntries(userGroup.map(({ no, name }) => [no, name])) as Names,
    /** The key is the staff number and the shop id: "201_11". */
    staff: Object.fromEntries(user.map(({ no, shopId, name }) => [`${no}_${shopId}`, name])) as Names,
    classes: Object.fromEntries(classify.map(each => [each.code, each])),

    /** The shop of an employee, if it isn't the bill's shop. */
    otherShopOf: ({ userShopId }: Pick<BillStaffShare, 'userShopId'>, bill: Bill) =>
      userShopId === bill.shopId ? undefined : shops[userShopId as Id],
  }
}

export type BillNames = ReturnType<typeof namesIn>
