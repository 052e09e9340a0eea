import type { CustomerCard, CustomerProperty } from '@/core/records/assets'
import type { CustomerDetail } from '@/core/records/customer'
import type { EpochMs } from '@/core/wire'

/** What one card of the list shows: a single asset, or all assets of a package. */
export interface Purchase {
  key: string
  packageName?: string
  assets: CustomerProperty[]
}

export const groupNames = { unused: '未使用', used: '已使用', expired: '已过期' }
type GroupKey = keyof typeof groupNames

export interface AssetGroup {
  key: GroupKey
  purchases: Purchase[]
}

export interface CardLists {
  inUse: CustomerCard[]
  deleted: CustomerCard[]
}

export function assetTitle({ property, propertyName, isMixed, mixedPropertyNo }: CustomerProperty): string {
  const names = property?.map(({ name }) => name) ?? []
  return names.join(isMixed === 'Y' && mixedPropertyNo ? ',' : '、') || propertyName || '--'
}

function findGroup({ isDeposit, depositTimes, times, isUnLimitTimes, invalidTime }: CustomerProperty, at: EpochMs): GroupKey {
  const isOver = !!invalidTime && invalidTime <= at
  // Stored products never expire. If the server hasn't sent the remaining number, the customer may still have some.
  const hasLeft = isDeposit === 'Y' ? depositTimes !== 0 : !isOver && (times !== 0 || isUnLimitTimes === 'Y')
  if (hasLeft) return 'unused'
  return isOver ? 'expired' : 'used'
}

/**
 * Groups assets by the package with which they were bought. Returns the single assets first, then the packages, then the products that the
 * shop stores for the customer.
 */
function groupByPackage(assets: CustomerProperty[]): Purchase[] {
  const packages = new Map<string, Purchase>()
  for (const asset of assets) {
    const { packageId, recordBillId, packageSerial, packageName } = asset
    if (!packageId) continue
    const key = [packageId, recordBillId, packageSerial].join('_')
    if (!packages.has(key)) packages.set(key, { key, packageName: packageName || '--', assets: [] })
    packages.get(key)!.assets.push(asset)
  }
  const listSingleAssets = (isDeposit: boolean) =>
    assets
      .filter(asset => !asset.packageId && (asset.isDeposit === 'Y') === isDeposit)
      .map(asset => ({ key: String(asset.id), assets: [asset] }))
  return [...listSingleAssets(false), ...packages.values(), ...listSingleAssets(true)]
}

export const listAssets = ({ propertys = [] }: CustomerDetail, at: EpochMs, seesExpired: boolean): AssetGroup[] =>
  (Object.keys(groupNames) as GroupKey[])
    .filter(key => seesExpired || key !== 'expired')
    .map(key => ({ key, purchases: groupByPackage(propertys.filter(asset => findGroup(asset, at) === key)) }))
    .filter(({ purchases }) => purchases.length)

export function listCards({ cards = [], isInvalid }: CustomerDetail, at: EpochMs, seesExpired: boolean): CardLists {
  const shown = cards.filter(({ invalidTime }) => seesExpired || !invalidTime || invalidTime > at)
  /**
   * Statuses of cards that aren't in use. If the customer is marked as invalid, the cards in use have the status `DELETE_CUSTOMER` instead
   * of `NORMAL`.
   */
  const statusesNotInUse = ['DELETED', isInvalid === 'Y' ? 'NORMAL' : 'DELETE_CUSTOMER']
  return {
    inUse: shown.filter(({ status }) => !statusesNotInUse.includes(status)),
    deleted: shown.filter(({ status }) => status === 'DELETED'),
  }
}
