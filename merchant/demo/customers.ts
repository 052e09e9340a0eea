import type { EpochMs, Id } from '@/core/wire'
import { staffFields } from '../salon/assignment'
import { bodyTags, sources, tags } from '../config/models'
import { body } from '../config/organisation'
import type { Customer, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import type { Table } from '../salon/table'
import { hour, midnight, monthAndDay, twoDigits } from '../salon/time'
import { makeName } from './names'
import { createRandom, type Random } from './random'

function findTeams(staff: Table<Staff>) {
  const advisers = staff.where(each => each.groupUserNos !== undefined)
  return staff
    .where(each => each.isReservation === 'Y')
    .map(beautician => ({ beautician, adviser: advisers.find(each => each.groupNo === beautician.groupNo)! }))
}

/**
 * Mobile numbers with which the README explains the checks for new customers. Each number is given to the first customer for whom the
 * function returns `true`.
 */
const knownMobiles: [mobile: string, isOwner: (customer: Customer, shops: Id[]) => boolean][] = [
  ['13900000001', ({ shopId, isInvalid }, [first]) => isInvalid === 'Y' && shopId === first],
  ['13900000002', ({ shopId, isInvalid }, [, second]) => isInvalid === 'N' && shopId === second],
  ['13900000003', ({ shopId, isInvalid }) => isInvalid === 'N' && !shopId],
  ['13900000004', ({ shopId, isInvalid }, [first]) => isInvalid === 'N' && shopId === first],
]

function pickReferrer({ id, shopId, createTs, distributionSubUserNo }: Customer, customers: Table<Customer>) {
  const ofShop = customers.where(each => each.isInvitor === 'Y' && each.shopId === shopId && each.createTs < createTs)
  const ofBeautician = ofShop.filter(each => each.distributionSubUserNo === distributionSubUserNo)
  const inviters = ofBeautician.length ? ofBeautician : ofShop
  return inviters[id % inviters.length]?.id
}

function renameNamesakes({ id, staff, customers }: Salon) {
  const random = createRandom(id + 9)
  const taken = new Set(staff.toJSON().map(({ name }) => name))
  for (const customer of customers.values()) {
    while (taken.has(customer.name)) customer.name = makeName(random, customer.gender)
    taken.add(customer.name)
  }
}

/** Gives two customers of each beautician a birthday in the next days, so that each beautician sees birthdays on any date. */
function addNextBirthdays({ staff, customers }: Salon, now: EpochMs) {
  for (const {
    beautician: { no, shopId },
  } of findTeams(staff)) {
    const own = customers.where(each => each.distributionSubUserNo === no && each.shopId === shopId && each.isInvalid === 'N')
    own.slice(0, 2).forEach((customer, index) => {
      Object.assign(customer, { birthDay: monthAndDay(midnight(now, 2 + index * 3)), birthType: 'S' })
    })
  }
}

const pictures = 6

/** Adds `count` customers in the state in which they registered, without visits and purchases, which `simulateVisits` adds. */
export function addCustomers(salon: Salon, count: number, random: Random, now: EpochMs) {
  const { id: merchantId, staff, customers } = salon
  const teams = findTeams(staff)
  const thisYear = new Date(now).getFullYear()

  for (let index = 0; index < count; index++) {
    const { adviser, beautician } = random.pick(teams)
    const isOfHeadOffice = random.chance(0.01)
    const isUnassigned = isOfHeadOffice || random.chance(0.03)
    const gender = random.chance(0.04) ? 'M' : 'F'
    const isNew = random.chance(0.3)
    const createTs = midnight(now, isNew ? -random.between(1, 360) : -random.between(366, 1800)) + 9 * hour
    // In the first shop, the body department has tags of its own. Of the usual tags, its customers only have those about habits.
    const hasOwnTags = adviser.shopId === salon.shops[0]!.id && adviser.departmentNo === body
    const offeredTags = hasOwnTags ? [...bodyTags, ...tags.filter(({ typeCode }) => typeCode === 'HABIT')] : tags
    const ownTags = Array.from({ length: random.chance(0.3) ? random.between(1, 3) : 0 }, () => random.pick(offeredTags))
    customers.add({
      no: String(merchantId * 10_000 + index + 1),
      name: makeName(random, gender),
      // Steps of a prime number give mobile numbers that look random and don't repeat.
      mobile: `199${String((merchantId * 10_000 + index * 7919) % 1e8).padStart(8, '0')}`,
      // These customers use the merchant's official account. They are also in touch with the shop on WeChat.
      ...(index % 3 && { openid: `open_${merchantId}_${index + 1}` }),
      gender,
      avatar: index % 9 || gender === 'M' ? undefined : `site/customers/${((index / 9) % pictures) + 1}.png`,
      birthYear: thisYear - random.between(20, 62),
      birthDay: `${twoDigits(random.between(1, 12))}-${twoDigits(random.between(1, 28))}`,
      birthType: random.chance(0.12) ? 'L' : 'S',
      shopId: isOfHeadOffice ? undefined : adviser.shopId,
      departmentNo: isOfHeadOffice ? '' : adviser.departmentNo!,
      sourceCode: random.pick(sources).code,
      consumeTotal: 0,
      ...staffFields(
        isUnassigned
          ? []
          : [
              { positionNo: 'FIRST', no: adviser.no, since: createTs },
              { positionNo: 'SECOND', no: beautician.no, since: createTs },
            ],
      ),
      stage: 'POTENTIAL',
      classifySubCode: random.chance(0.6) ? random.pick(['SKIN_DRY', 'SKIN_OILY', 'SKIN_SENSITIVE']) : undefined,
      tags: [...new Set(ownTags)].map(({ code, name }) => ({ code, name })),
      isInvitor: random.chance(0.08) ? 'Y' : 'N',
      isInvalid: index % 80 === 7 ? 'Y' : 'N',
      serviceCycle: random.pick([7, 10, 14, 14, 21, 21, 28, 30, 30, 45, 60]),
      createTs,
      remark: [],
    })
  }
  for (const customer of customers.values()) {
    if (customer.sourceCode === 'INVITE') customer.inviteCustomerId = pickReferrer(customer, customers)
  }
  renameNamesakes(salon)
  addNextBirthdays(salon, now)
  const shops = [...new Set(teams.map(({ adviser }) => adviser.shopId!))]
  for (const [mobile, isOwner] of knownMobiles) {
    const [customer] = customers.where(each => isOwner(each, shops))
    if (customer && shops.length > 1) customer.mobile = mobile
  }
}
