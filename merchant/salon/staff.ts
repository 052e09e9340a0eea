import type { Id, PositionNo, Shop, UserLevel } from '@/core/wire'
import { makeName } from './names'
import { knownStaff } from './people'
import type { Random } from './random'
import type { Staff } from './records'
import { firstId, Table } from './table'

const face = 'FACE'
const body = 'BODY'
const departments = [{ no: face, name: '美容部' }, { no: body, name: '养生部' }]
const positionNames = { FIRST: '顾问', SECOND: '美容师' }

/** Departments of the merchant and of each shop; they share their numbers. */
export function createDepartments(shops: Shop[]) {
  return [undefined, ...shops].flatMap((shop, index) =>
    departments.map((department, place) => ({ id: 61 + index * 2 + place, ...department, shopId: shop?.id })))
}

/** What the positions are called: for the merchant, for each shop and for each of its departments. */
export function createPositions(shops: Shop[]) {
  const names = Object.entries(positionNames)
  return [undefined, ...shops].flatMap(shop =>
    (shop ? [undefined, face, body] : [undefined]).flatMap(departmentNo =>
      names.map(([no, name]) => ({ no, name, shopId: shop?.id, departmentNo }))))
}

export const levels: Omit<UserLevel, 'departmentNo'>[] = [
  { positionNo: 'FIRST', no: 'F1', name: '高级顾问' },
  { positionNo: 'FIRST', no: 'F2', name: '顾问' },
  { positionNo: 'SECOND', no: 'S1', name: '资深美容师' },
  { positionNo: 'SECOND', no: 'S2', name: '美容师' },
]

export const groupNo = (shop: Shop, adviser: number) => `${shop.id}-${adviser + 1}`

export function createGroups(shops: Shop[], advisersPerShop: number) {
  return shops.flatMap(shop => Array.from({ length: advisersPerShop }, (_, index) =>
    ({ id: shop.id * 10 + index, no: groupNo(shop, index), name: `${'一二三四'[index]}组`, shopId: shop.id })))
}

export interface Size {
  headOffice: number
  advisersPerShop: number
  beauticiansPerShop: number
}

interface Needs {
  random: Random
  merchantId: Id
  shops: Shop[]
  size: Size
}

/** Head office, and in each shop an owner, advisers who lead a group each, and the beauticians of the groups. */
export function createStaff({ random, merchantId, shops, size }: Needs) {
  const staff = new Table<Staff>(firstId(merchantId))

  function hire(no: string, fields: Partial<Staff>) {
    const gender = random.chance(0.06) ? 'M' : 'F'
    return staff.add({
      no,
      name: makeName(random, gender),
      gender,
      // The number is made from the id, so that no two people share one.
      mobile: `137${String(merchantId * 10_000 + staff.size + 1).padStart(8, '0')}`,
      levels: [],
      status: 'NORMAL',
      isReservation: 'N',
      isKpiEnable: 'Y',
      shopAssigned: [],
      initRoleCode: 'USER',
      ...fields,
      ...knownStaff(merchantId, shops.find(shop => shop.id === fields.shopId)?.name, no),
    })
  }

  const level = (positionNo: PositionNo, departmentNo: string, senior: boolean): UserLevel => ({
    ...levels.filter(each => each.positionNo === positionNo)[senior ? 0 : 1],
    departmentNo,
  })

  for (let index = 0; index < size.headOffice; index++) {
    hire(`H${index + 1}`, { initRoleCode: index ? 'USER' : 'ROOT', isKpiEnable: 'N' })
  }
  for (const shop of shops) {
    const shopId = shop.id
    hire('001', { shopId, isKpiEnable: 'N' })
    for (let index = 0; index < size.advisersPerShop; index++) {
      const departmentNo = index === size.advisersPerShop - 1 ? body : face
      const group = Array.from({ length: size.beauticiansPerShop }, (_, place) => place)
        .filter(place => place % size.advisersPerShop === index)
        .map(place => String(201 + place))
      hire(String(101 + index), {
        shopId,
        departmentNo,
        groupNo: groupNo(shop, index),
        groupUserNos: group,
        levels: [level('FIRST', departmentNo, index === 0)],
      })
    }
    for (let place = 0; place < size.beauticiansPerShop; place++) {
      const adviser = place % size.advisersPerShop
      const departmentNo = adviser === size.advisersPerShop - 1 ? body : face
      hire(String(201 + place), {
        shopId,
        departmentNo,
        groupNo: groupNo(shop, adviser),
        isReservation: 'Y',
        levels: [level('SECOND', departmentNo, place < 3)],
      })
    }
  }
  return staff
}
