import { staffFields } from '../salon/assignment'
import { firstOf, take } from '../salon/table'
import { hour, midnight } from '../salon/time'
import type { DemoStep } from './step'

/**
 * Simulates changes of customers' employees: some positions become vacant, and some customers get another or a second beautician.
 */
export const reassignCustomers: DemoStep = ({ customers, staff }, random, now) => {
  for (const customer of customers.values()) {
    if (!customer.users.length || customer.isInvalid === 'Y') continue
    random.restart(customer.id, 1)
    const [adviser, beautician] = take(customer.users, 2)
    const lately = midnight(now, -random.between(1, 5)) + 10 * hour
    const change = random.between(1, 100)
    if (change <= 2) Object.assign(customer, staffFields([beautician]))
    else if (change <= 4) Object.assign(customer, staffFields([adviser]))
    else if (change <= 8) Object.assign(customer, staffFields([adviser, { ...beautician, since: lately }]))
    else if (change <= 11) {
      const leader = firstOf(staff.where(({ shopId, no }) => shopId === customer.shopId && no === adviser.no))
      const no = random.pick(leader.groupUserNos!.filter(each => each !== beautician.no))
      Object.assign(customer, staffFields([adviser, beautician, { positionNo: 'SECOND', no, since: lately }]))
    }
  }
}
