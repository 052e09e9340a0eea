import type { PropertyChange, PropertyRecord } from '@/core/records/history'
import type { EpochMs, Fen, Id } from '@/core/wire'
import type { Bill, ConsumeLine, CustomerProperty, PurchaseLine } from '../../salon/records'
import type { Salon } from '../../salon/salon'
import { billsOf, billTime, sortByTime, withCancellation } from './bills'

interface Change extends Pick<PropertyChange, 'type' | 'mode' | 'billId'> {
  propertyId: Id
  at: EpochMs
  consumeTime: EpochMs
  /** Number of uses that were added or, if negative, deducted. */
  num: number
}

const reverseChange = ({ num }: Change) => ({ num: -num })

/**
 * Returns how a course was bought, such as "PURCHASE" or, in an exchange, "IN". For a course that came with a card, this is the type of
 * the card's bill.
 */
const purchaseType = ({ type }: Bill, { swapType }: PurchaseLine) => swapType ?? (type === 'CONSUME' ? 'PURCHASE' : type)

/**
 * Returns how a bill has changed the customer's courses and deposited goods. Units that the customer used or gave back are negative.
 * Ignores a cancellation of the bill: `withCancellation` adds the reversed changes.
 */
function listChanges(bill: Bill): Change[] {
  const about = { billId: bill.id, at: bill.submitTime, consumeTime: billTime(bill) }
  const bought = bill.purchaseList
    .filter(({ customerPropertyId }) => customerPropertyId)
    .map(line => ({
      ...about,
      propertyId: line.customerPropertyId!,
      type: purchaseType(bill, line),
      num: line.swapType === 'OUT' ? -line.num : line.num,
    }))
  const used = bill.consumeList.map(line => ({ ...about, propertyId: line.customerPropertyId, type: 'SERVICE', num: -line.num }))
  return [...bought, ...used]
}

/**
 * Returns the change history of a course or of deposited goods, with the number that was left after each change, latest first. For an
 * unlimited course, this number has no meaning and can be negative.
 */
export function assetHistory(salon: Salon, { id, customerId, isDeposit, isUnLimitTimes }: CustomerProperty): PropertyChange[] {
  const corrections = salon.corrections.where(each => each.propertyId === id)
  const changes = sortByTime<Change>([
    ...corrections.map(({ type, at, times = 0 }) => ({ propertyId: id, type, at, consumeTime: at, num: times })),
    ...billsOf(salon, customerId).flatMap(bill =>
      listChanges(bill)
        .filter(({ propertyId }) => propertyId === id)
        .flatMap(change => withCancellation(bill, change, reverseChange)),
    ),
  ])
  let left = 0
  return changes
    .map(({ num, at: _at, propertyId: _id, ...change }) => {
      left += num
      const counts = isDeposit === 'Y' ? { depositTimes: num, depositTimesAfter: left } : { times: num, timesAfter: left }
      return { ...change, isUnLimitTimes, ...counts }
    })
    .reverse()
}

/** "NORMAL" for the records of valid bills, "ROLLBACK" for those of cancelled bills. */
export type Mode = 'NORMAL' | 'ROLLBACK'

interface Source {
  bill: Bill
  assets: Salon['propertys']
}

const billFields = (bill: Bill) => ({ billId: bill.id, consumeTime: billTime(bill) })

const isGift = ({ itemType }: PurchaseLine) => itemType === 'BONUS' || itemType === 'GOODS_BONUS'

function listGifts({ bill, assets }: Source): PropertyRecord[] {
  return bill.purchaseList.filter(isGift).map(({ item, itemType, num, customerPropertyId: propertyId = 0, isUnLimitTimes }) => ({
    ...billFields(bill),
    type: 'BONUS',
    propertyId,
    property: item,
    propertyType: itemType,
    times: num,
    isUnLimitTimes,
    leaveTimes: assets.get(propertyId)?.times ?? 0,
  }))
}

function listUses({ bill, assets }: Source): PropertyRecord[] {
  return bill.consumeList.map(({ item, itemType, num, worth, customerPropertyId: propertyId, billUserList }: ConsumeLine) => ({
    ...billFields(bill),
    type: 'SERVICE',
    propertyId,
    property: item,
    propertyType: itemType ?? 'NORMAL',
    times: -num,
    isUnLimitTimes: assets.get(propertyId)?.isUnLimitTimes,
    amount: -worth as Fen,
    users: billUserList.map(({ userName: name }) => ({ name })),
  }))
}

function listSwaps({ bill }: Source): PropertyRecord[] {
  if (bill.type !== 'CONSUME' || bill.isSwap !== 'Y') return []
  /** Returns what the customer gave back ("OUT") or received ("IN") in the exchange. */
  const side = (type: PurchaseLine['swapType']) => bill.purchaseList.filter(({ swapType }) => swapType === type)
  const out = side('OUT')
  const into = side('IN')
  const listExchanged = (lines: PurchaseLine[], sign: 1 | -1) =>
    lines.map(({ item, itemType = 'NORMAL', num, isUnLimitTimes }) => ({
      property: item,
      propertyType: itemType,
      times: sign * num,
      isUnLimitTimes,
    }))
  return [
    {
      ...billFields(bill),
      type: 'SWAP',
      propertyId: into[0]!.customerPropertyId!,
      outProperty: listExchanged(out, -1),
      inProperty: listExchanged(into, 1),
      consumeFee: bill.amount,
    },
  ]
}

const kindsOfRecord = { BONUS: listGifts, SERVICE: listUses, SWAP: listSwaps }

/** Returns a customer's gifts, uses or exchanges of courses, latest first. */
export function assetRecords(salon: Salon, customerId: Id, kind: keyof typeof kindsOfRecord, mode: Mode): PropertyRecord[] {
  const bills = billsOf(salon, customerId).filter(({ status }) => (status === 'NORMAL') === (mode === 'NORMAL'))
  return bills.flatMap(bill => kindsOfRecord[kind]({ bill, assets: salon.propertys })).reverse()
}
