import type { CustomerCard, CustomerProperty } from '@/core/records/assets'
import type { CustomerDetail } from '@/core/records/customer'
import type { EpochMs } from '@/core/wire'

/** The content of one card: a single asset, or those that were bought as a package. */
export interface Purchase {
  key: string
  packageName?: string
  assets: CustomerProperty[]
}

const groupNames = ['未使用', '已使用', '已过期'] as const

export interface AssetGroup {
  name: (typeof groupNames)[number]
  purchases: Purchase[]
}

export interface CardLists {
  inUse: CustomerCard[]
  deleted: CustomerCard[]
}

/** Returns the names of all services that the asset covers. */
export function titleOf({ property, propertyName, isMixed, mixedPropertyNo }: CustomerProperty) {
  const names = property?.map(({ name }) => name) ?? []
  return names.join(isMixed === 'Y' && mixedPropertyNo ? ',' : '、') || propertyName || '--'
}

function groupOf({ isDeposit, depositTimes, times, isUnLimitTimes, invalidTime }: CustomerProperty, at: EpochMs) {
  const isOver = !!invalidTime && invalidTime <= at
  // Stored products don't expire. An unknown number of uses is shown as "--", not as used up.
  const hasLeft = isDeposit === 'Y' ? depositTimes !== 0 : !isOver && (times !== 0 || isUnLimitTimes === 'Y')
  if (hasLeft) return '未使用'
  return isOver ? '已过期' : '已使用'
}

/** Returns single assets first, then packages, then products that are stored at the shop. */
function purchasesOf(assets: CustomerProperty[]): Purchase[] {
  const packages = new Map<string, Purchase>()
  for (const asset of assets) {
    const { packageId, recordBillId, packageSerial, packageName } = asset
    if (!packageId) continue
    const key = [packageId, recordBillId, packageSerial].join('_')
    if (!packages.has(key)) packages.set(key, { key, packageName: packageName || '--', assets: [] })
    packages.get(key)!.assets.push(asset)
  }
  const single = (isDeposit: boolean) =>
    assets
      .filter(asset => !asset.packageId && (asset.isDeposit === 'Y') === isDeposit)
      .map(asset => ({ key: String(asset.id), assets: [asset] }))
  return [...single(false), ...packages.values(), ...single(true)]
}

/** Returns a customer's assets in groups, without the empty ones. */
export const listAssets = ({ propertys = [] }: CustomerDetail, at: EpochMs, seesExpired: boolean): AssetGroup[] =>
  groupNames
    .filter(name => seesExpired || name !== '已过期')
    .map(name => ({ name, purchases: purchasesOf(propertys.filter(asset => groupOf(asset, at) === name)) }))
    .filter(({ purchases }) => purchases.length)

/** Returns the cards in use and the deleted ones, without expired ones unless `seesExpired`. */
export function listCards({ cards = [], isInvalid }: CustomerDetail, at: EpochMs, seesExpired: boolean): CardLists {
  const shown = cards.filter(({ invalidTime }) => seesExpired || !invalidTime || invalidTime > at)
  /** The cards of an invalid customer have a status of their own. A card with an unknown status is shown rather than hidden. */
  const hidden = ['DELETED', isInvalid === 'Y' ? 'NORMAL' : 'DELETE_CUSTOMER']
  return {
    inUse: shown.filter(({ status }) => !hidden.includes(status)),
    deleted: shown.filter(({ status }) => status === 'DELETED'),
  }
}
