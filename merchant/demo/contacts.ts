/*
 * Fills the contacts table in two passes: first contacts linked to customers, then a fixed number
 * of unlinked ones for each employee. Both passes use one helper with a shared counter and random
 * generator, so their order influences the records. Customers and staff must exist beforehand.
 */
import type { Contact, Customer } from '../salon/records'
import { createStaffFinder } from '../salon/staff'
import { day } from '../salon/time'
import { weComTag } from '../wecom-tools/tags'
import { makeName } from './names'
import { createRandom } from './random'
import type { DemoStep } from './step'
import { subtractWorkingHours } from './working-hours'

/** Number of WeCom contacts that aren't linked to a customer, by the employee's position. */
const unlinked = { FIRST: 45, SECOND: 12 }
const pictures = 6

const tagNames = weComTag.map(({ weTagName }) => weTagName)

export const addContacts: DemoStep = ({ id, staff, customers, contacts }, _, now) => {
  // A generator of its own leaves the shared one untouched, so changes here don't shift the random
  // data of later steps.
  const random = createRandom(id + 2)
  const byNo = createStaffFinder(staff)
  let count = 0

  type Facts = Pick<Contact, 'qyrUserId' | 'qyrPositionNo' | 'qyrCustomerId' | 'mobile'>
  function addContact(weComCustomerId: string, name: string, gender: 'F' | 'M', facts: Facts) {
    // The counter runs through both passes and spreads the ages: contact 14 gives 518 % 500, so 18
    // days.
    count++
    contacts.add({
      weComCustomerId,
      weComCustomerName: name,
      avatar: `site/customers/${random.between(1, pictures)}.png`,
      gender,
      weComTagList: random.chance(0.5) ? [{ weTagName: random.pick(tagNames) }] : [],
      createTs: subtractWorkingHours(now - ((count * 37) % 500) * day),
      hasDeletedEmployee: count % 16 === 9,
      ...facts,
    })
  }

  for (const { id, shopId, name, gender, users, isInvalid } of customers.values()) {
    if (id % 3 || isInvalid === 'Y') continue
    // Customer 6 gets contacts with up to two employees, customer 9 with one.
    for (const { positionNo, no } of users.slice(0, id % 2 ? 1 : 2)) {
      addContact(`wm_${id}`, name, gender, { qyrUserId: byNo(shopId, no)!.id, qyrPositionNo: positionNo, qyrCustomerId: id })
    }
  }
  // The counterpart of the first pass, so no customer who is already linked is suggested again.
  const isUnlinked = ({ id, isInvalid }: Customer) => id % 3 > 0 && isInvalid !== 'Y'
  const customersOf = customers.groupBy(({ shopId, users: [user] }) => byNo(shopId, user?.no)?.id)
  for (const {
    id: qyrUserId,
    levels: [level],
  } of staff.values()) {
    const qyrPositionNo = level?.positionNo ?? 'FIRST'
    // With five such customers, only those at index 0 and 3 lend their mobile number.
    const own = customersOf.get(qyrUserId)?.filter(isUnlinked) ?? []
    for (let index = 0; index < unlinked[qyrPositionNo]; index++) {
      const gender = random.chance(0.05) ? 'M' : 'F'
      // Some contacts have the mobile number of a customer, so that the app suggests linking them.
      const mobile = index % 3 ? undefined : own[index]?.mobile
      addContact(`wm_${qyrUserId}_${index}`, makeName(random, gender), gender, { qyrUserId, qyrPositionNo, qyrCustomerId: null, mobile })
    }
  }
}
