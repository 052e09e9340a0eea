import type { Bill, BillStaffShare } from '@/core/records/bill'
import type { MetadataModel, Models } from '@/core/metadata/models'
import type { Id } from '@/core/wire'

export const namedModels = ['shop', 'department', 'userGroup', 'user', 'classify'] as const satisfies MetadataModel[]

type Names = Record<string, string | undefined>

export function getBillNames({ shop = [], department = [], userGroup = [], user = [], classify = [] }: Models) {
  const shops: Names = Object.fromEntries(shop.map(({ id, name }) => [id, name]))
  const ofMerchant = department.filter(({ shopId }) => !shopId)
  return {
    shops,
    /** Names of the merchant's departments by number. Departments of single shops are left out, because shops can use the same numbers. */
    departments: Object.fromEntries(ofMerchant.map(({ no, name }) => [no, name])) as Names,
    groups: Object.fromEntries(userGroup.map(({ no, name }) => [no, name])) as Names,
    /** Names of employees. The key is the employee's number and the shop's id, such as "201_11". */
    staff: Object.fromEntries(user.map(({ no, shopId, name }) => [`${no}_${shopId}`, name])) as Names,
    classes: Object.fromEntries(classify.map(each => [each.code, each])),

    otherShopOf: ({ userShopId }: Pick<BillStaffShare, 'userShopId'>, bill: Bill) =>
      userShopId === bill.shopId ? undefined : shops[userShopId as Id],
  }
}

export type BillNames = ReturnType<typeof getBillNames>
