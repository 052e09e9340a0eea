import type { PositionNo, UserLevel } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import type { Room, Shop } from '../salon/records'

export const face = 'FACE'
export const body = 'BODY'
const departments = [
  { no: face, name: '美容部' },
  { no: body, name: '养生部' },
]
const positionNames: Record<PositionNo, string> = { FIRST: '顾问', SECOND: '美容师' }

export function createDepartments(shops: Shop[]) {
  return [undefined, ...shops].flatMap((shop, index) =>
    departments.map((department, place) => ({ id: 61 + index * 2 + place, ...department, shopId: shop?.id })),
  )
}

export function createPositions(shops: Shop[]) {
  const names = Object.entries(positionNames)
  return [undefined, ...shops].flatMap(shop =>
    (shop ? [undefined, face, body] : [undefined]).flatMap(departmentNo =>
      names.map(([no, name]) => ({ no, name, shopId: shop?.id, departmentNo })),
    ),
  )
}

export const levels: Omit<UserLevel, 'departmentNo'>[] = [
  { positionNo: 'FIRST', no: 'F1', name: '高级顾问' },
  { positionNo: 'FIRST', no: 'F2', name: '顾问' },
  { positionNo: 'SECOND', no: 'S1', name: '资深美容师' },
  { positionNo: 'SECOND', no: 'S2', name: '美容师' },
]

export const groupNo = (shopId: Id, adviser: number) => `${shopId}-${adviser + 1}`

/** Returns one group for each adviser of each shop. `advisersPerShop` can be at most 4, because there are only four group names. */
export function createGroups(shops: Shop[], advisersPerShop: number) {
  return shops.flatMap(({ id: shopId }) =>
    Array.from({ length: advisersPerShop }, (_, index) => ({
      id: shopId * 10 + index,
      no: groupNo(shopId, index),
      name: `${'一二三四'[index]}组`,
      shopId,
    })),
  )
}

export function createRooms(shops: Shop[], roomsPerShop: number): Room[] {
  return shops.flatMap(shop =>
    Array.from({ length: roomsPerShop }, (_, index) => {
      const id = shop.id * 100 + index * 10
      const no = String(301 + index)
      const beds = ['A', 'B'].map((bed, place) => ({ id: id + place + 1, no: `${no}${bed}`, name: `${bed}床` }))
      return { id, no, name: `${no}室`, shopId: shop.id, beds }
    }),
  )
}
