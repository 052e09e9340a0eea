import type { Id } from '@/core/wire'
import type { Salon } from '../salon/salon'
import type { Table } from '../salon/table'
import { day, midnight } from '../salon/time'
import { createDepartments, createPositions } from '../config/organisation'
import { makeName } from './names'
import type { DemoStep } from './step'

/** Size of the large merchant: number of shops and, for its first shop, of records. */
const size = { shops: 200, customers: 30_000, employees: 60, billsPerMonth: 9000, bookingsPerDay: 315 }

/**
 * Adds copies of `rows` to the table until rows and copies together are `count`, and returns the copies. `change` returns the fields in
 * which a copy differs. Adds nothing if `rows` is empty.
 */
function addCopies<Row extends { id: Id }>(
  table: Table<Row>,
  rows: Row[],
  count: number,
  change: (row: Row, place: number) => Partial<Row>,
) {
  const copies = []
  for (let place = 0; rows.length && rows.length + place < count; place++) {
    const { id: _, ...fields } = rows[place % rows.length]!
    copies.push(table.add({ ...fields, ...change(rows[place % rows.length]!, place) } as Omit<Row, 'id'>))
  }
  return copies
}

function addShops({ id: merchantId, shops, departments, positions, staff }: Salon) {
  const pattern = staff.where(({ shopId }) => shopId === shops[1]!.id)
  const added = Array.from({ length: size.shops - shops.length }, (_, index) => {
    const no = shops.length + index + 1
    return { id: merchantId * 1000 + no, name: `第${no}店`, no: String(no), status: 'NORMAL' }
  })
  shops.push(...added)
  departments.push(...createDepartments(added).slice(2))
  positions.push(...createPositions(added).slice(2))
  addCopies(staff, pattern, pattern.length * (added.length + 1), (_, place) => ({
    shopId: added[Math.floor(place / pattern.length)]!.id,
    mobile: `136${String(place).padStart(8, '0')}`,
  }))
}

/**
 * Turns the demo merchant into a chain with 200 shops and 2,400 employees. The first shop gets most of the customers, bookings, bills and
 * events, which are copies of those that it has.
 */
export const enlargeSalon: DemoStep = (salon, random, now) => {
  const { shops, staff, customers, reservations, bills, events } = salon
  const shopId = shops[0]!.id
  addShops(salon)

  const own = staff.where(each => each.shopId === shopId && each.isReservation === 'Y')
  const colleagues = addCopies(staff, own, size.employees, ({ gender }, place) => ({
    name: makeName(random, gender),
    no: String(301 + place),
    mobile: `135${String(place).padStart(8, '0')}`,
  }))
  const known = customers.where(each => each.shopId === shopId && each.isInvalid === 'N')
  const added = addCopies(customers, known, size.customers, ({ gender }, place) => ({
    name: makeName(random, gender),
    no: `L${place}`,
    mobile: `198${String(place).padStart(8, '0')}`,
    userWxId: place % 10 ? undefined : `wxid_large_${place}`,
  }))
  /** Returns one of the added customers. Consecutive numbers return customers who are far apart in the list. */
  const pickCustomer = (place: number) => added[(place * 7919) % added.length]!

  for (let offset = -7; offset < 14; offset++) {
    const [from, until] = [midnight(now, offset), midnight(now, offset + 1)]
    const ofShop = reservations.where(each => each.shopId === shopId && each.customerId !== null)
    const ofDay = ofShop.filter(({ startTime }) => startTime >= from && startTime < until)
    const pattern = ofDay.length ? ofDay : ofShop.slice(0, 40)
    addCopies(reservations, pattern, size.bookingsPerDay, ({ startTime, endTime }, place) => {
      const employee = colleagues[place % colleagues.length]!
      const shift = Math.round((from - startTime) / day) * day
      const isMoved = startTime < from || startTime >= until
      return {
        customerId: pickCustomer(place).id,
        userId: employee.id,
        userName: employee.name,
        ...(isMoved && { startTime: startTime + shift, endTime: endTime + shift }),
      }
    })
  }
  const latest = bills.where(each => each.shopId === shopId && each.submitTime > midnight(now, -30))
  addCopies(bills, latest, size.billsPerMonth, (_, place) => ({ customerId: pickCustomer(place).id }))
  for (const [, ofType] of events.groupBy(({ eventType }) => eventType)) {
    const ofShop = ofType.filter(({ customerId }) => customers.get(customerId)!.shopId === shopId)
    addCopies(events, ofShop, 3000, (_, place) => ({ customerId: pickCustomer(place).id }))
  }
}
