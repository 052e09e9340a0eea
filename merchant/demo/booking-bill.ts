import type { EpochMs } from '@/core/wire'
import { createPurchaseLine, createStaffShare, useCourse } from '../salon/bill-lines'
import { services } from '../config/catalogue'
import type { Bill, Booking, Customer, Item } from '../salon/records'
import type { Salon } from '../salon/salon'
import { createStaffFinder } from '../salon/staff'
import { createBillWriter } from './bills'
import { createRandom } from './random'
import { createTill } from './till'

/**
 * Adds an open bill for a booking and returns it. The booked services are used from the customer's courses, or sold if no uses are left.
 * Doesn't change the booking.
 */
export function openBookingBill(salon: Salon, customer: Customer, { id: bookingId, userId, property }: Booking, at: EpochMs): Bill {
  const random = createRandom(bookingId)
  const byNo = createStaffFinder(salon.staff)
  const adviser = byNo(customer.shopId, customer.distributionUserNo) ?? salon.staff.where(({ shopId }) => shopId === customer.shopId)[0]!
  const beautician = salon.staff.get(userId!) ?? byNo(customer.shopId, customer.distributionSubUserNo) ?? adviser
  const simulated = { customer, courses: [], adviser, beautician, favourite: services[0]! }
  const writer = createBillWriter(salon, random)
  const bill = writer.open(simulated, 'CONSUME', at)
  const by = createStaffShare(beautician, 'SECOND')

  for (const { id, customerPropertyId } of property) {
    const owned = salon.propertys.get(customerPropertyId!)
    const ownedItem = owned?.property.find(item => item.id === id)
    if (owned && ownedItem && (owned.times > 0 || owned.isUnLimitTimes === 'Y')) {
      bill.consumeList.push(useCourse(owned, ownedItem, by, at))
      continue
    }
    const service = services.find(each => each.id === id)
    if (!service) continue
    const item: Item = { id: service.id, no: service.no, name: service.name, shortName: service.shortName }
    const sold = createPurchaseLine([item], [{ payType: 'WECHAT', payTypeName: '微信支付', amount: service.price }], { seller: by, at })
    writer.addSale(bill, sold)
    const course = createTill(salon, random).addAsset(simulated, sold, { recordBillId: bill.id })
    bill.consumeList.push(useCourse(course, item, by, at))
  }
  return bill
}
