import type { Contact } from '../salon/records'
import { findByNo } from '../salon/staff'
import { makeName } from './names'
import { createRandom } from './random'
import type { DemoStep } from './step'

/** The number of contacts that aren't linked to a customer yet, by position. */
const unlinked = { FIRST: 45, SECOND: 12 }
const pictures = 6

const tagNames = ['老顾客', '朋友圈活跃', '价格敏感', '周末联系', '敏感肌']

/** A third of the customers are WeCom contacts of their adviser, and half of these also of their beautician. */
export const addContacts: DemoStep = ({ id, staff, customers, contacts }) => {
  const random = createRandom(id + 2)
  const byNo = findByNo(staff)

  function addContact(weComCustomerId: string, name: string, gender: 'F' | 'M', facts: Pick<Contact, 'qyrUserId' | 'qyrPositionNo' | 'qyrCustomerId'>) {
    contacts.add({
      weComCustomerId,
      weComCustomerName: name,
      avatar: `site/customers/${random.between(1, pictures)}.png`,
      gender,
      weComTagList: random.chance(0.5) ? [{ weTagName: random.pick(tagNames) }] : [],
      ...facts,
    })
  }

  for (const { id, shopId, name, gender, users, isInvalid } of customers.values()) {
    if (id % 3 || isInvalid === 'Y') continue
    for (const { positionNo, no } of users.slice(0, id % 2 ? 1 : 2)) {
      addContact(`wm_${id}`, name, gender, { qyrUserId: byNo(shopId, no)!.id, qyrPositionNo: positionNo, qyrCustomerId: id })
    }
  }
  for (const { id: qyrUserId, levels: [level] } of staff.values()) {
    const qyrPositionNo = level?.positionNo ?? 'FIRST'
    for (let index = 0; index < unlinked[qyrPositionNo]; index++) {
      const gender = random.chance(0.05) ? 'M' : 'F'
      addContact(`wm_${qyrUserId}_${index}`, makeName(random, gender), gender, { qyrUserId, qyrPositionNo, qyrCustomerId: null })
    }
  }
}
