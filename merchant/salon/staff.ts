import type { Shop } from '@/core/records/shop'
import type { PositionNo, UserLevel } from '@/core/records/staff'
import type { Id } from '@/core/wire'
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

/** The grades of advisers and beauticians, the higher one first. */
export const levels: Omit<UserLevel, 'departmentNo'>[] = [
  { positionNo: 'FIRST', no: 'F1', name: '高级顾问' },
  { positionNo: 'FIRST', no: 'F2', name: '顾问' },
  { positionNo: 'SECOND', no: 'S1', name: '资深美容师' },
  { positionNo: 'SECOND', no: 'S2', name: '美容师' },
]

/** Finds staff by their numbers, which are unique in a shop only. */
export function findByNo(staff: Table<Staff>) {
  const known = new Map(staff.toJSON().map(each => [`${each.shopId}-${each.no}`, each]))
  return (shopId?: Id | null, no?: string | null) => known.get(`${shopId}-${no}`)
}

const groupNo = (shop: Shop, adviser: number) => `${shop.id}-${adviser + 1}`

/** The groups that advisers lead. */
export function createGroups(shops: Shop[], advisersPerShop: number) {
  return shops.flatMap(shop => Array.from({ length: advisersPerShop }, (_, index) =>
    ({ id: shop.id * 10 + index, no: groupNo(shop, index), name: `${'一二三四'[index]}组`, shopId: shop.id })))
}

/** How many work at a merchant. */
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

  const level = (positionNo: PositionNo, departmentNo: string, isSenior: boolean): UserLevel => ({
    ...levels.filter(each => each.positionNo === positionNo)[isSenior ? 0 : 1],
    departmentNo,
  })

  function openShop(shop: Shop) {
    const shopId = shop.id
    hire('001', { shopId, isKpiEnable: 'N' })
    const advisers = Array.from({ length: size.advisersPerShop }, (_, index) => {
      const departmentNo = index && index === size.advisersPerShop - 1 ? body : face
      return hire(String(101 + index), {
        shopId,
        departmentNo,
        groupNo: groupNo(shop, index),
        groupUserNos: [],
        levels: [level('FIRST', departmentNo, !index)],
      })
    })
    for (let index = 0; index < size.beauticiansPerShop; index++) {
      const adviser = advisers[index % advisers.length]
      const departmentNo = adviser.departmentNo!
      const { no } = hire(String(201 + index), {
        shopId,
        departmentNo,
        groupNo: adviser.groupNo,
        isReservation: 'Y',
        levels: [level('SECOND', departmentNo, index < 3)],
      })
      adviser.groupUserNos!.push(no)
    }
  }

  for (let index = 0; index < size.headOffice; index++) {
    hire(`H${index + 1}`, { initRoleCode: index ? 'USER' : 'ROOT', isKpiEnable: 'N' })
  }
  shops.forEach(openShop)
  return staff
}
