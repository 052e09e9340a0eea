import type { UserLevel } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import type { Staff } from '../salon/records'

export interface DemoPerson {
  title: string
  name: string
  mobile: string
  password: string
  note: string
}

interface Place {
  merchantId: Id
  shop?: string
  no: string
  levels?: UserLevel[]
}

export const lanxin = 1001
export const yuerong = 1002

/** People who can sign in. A person with several `places` is an employee in the first one and owns the shops in the others. */
export const demoPeople: (DemoPerson & { places: Place[] })[] = [
  {
    title: 'Head office',
    name: '沈若兰',
    mobile: '13800000001',
    password: 'lanxin1',
    note: 'all three shops of 兰心美业',
    places: [{ merchantId: lanxin, no: 'H1' }],
  },
  {
    title: 'Shop owner',
    name: '周雅琴',
    mobile: '13800000002',
    password: 'lanxin2',
    note: '徐汇店',
    places: [{ merchantId: lanxin, shop: '徐汇店', no: '001' }],
  },
  {
    title: 'Adviser',
    name: '许知夏',
    mobile: '13800000003',
    password: 'lanxin3',
    note: '徐汇店, leads a group',
    places: [{ merchantId: lanxin, shop: '徐汇店', no: '101' }],
  },
  {
    title: 'Beautician',
    name: '苏晚晴',
    mobile: '13800000004',
    password: 'lanxin4',
    note: '徐汇店',
    places: [{ merchantId: lanxin, shop: '徐汇店', no: '201' }],
  },
  {
    title: 'Two merchants',
    name: '林之遥',
    mobile: '13800000005',
    password: 'lanxin5',
    note: 'adviser and beautician in 静安店, owner of 浦东店 and of 悦容美肤',
    places: [
      {
        merchantId: lanxin,
        shop: '静安店',
        no: '102',
        levels: [
          { positionNo: 'FIRST', no: 'F2', name: '顾问', departmentNo: 'FACE' },
          { positionNo: 'SECOND', no: 'S1', name: '资深美容师', departmentNo: 'FACE' },
        ],
      },
      { merchantId: lanxin, shop: '浦东店', no: '001' },
      { merchantId: yuerong, shop: '虹桥店', no: '001' },
    ],
  },
]

/**
 * Whether the employee with this number is a person with several employments who works in another shop. Such a person has no shifts in
 * this shop.
 */
export const worksElsewhere = (merchantId: Id, shop: string | undefined, no: string) =>
  demoPeople.some(({ places }) => places.slice(1).some(place => place.merchantId === merchantId && place.shop === shop && place.no === no))

/** Mobile numbers of the customers with fixed purchases and visits, whom the README describes. */
export const showcaseCustomers = ['13900000011', '13900000012', '13900000013']

/** Mobile number of an employee without a password, for tests. */
export const noPassword = '13800000006'
/** Mobile number of an employee whose account is locked for a day, for tests. */
export const lockedOut = '13800000007'

const others: { name: string; mobile: string; places: Place[] }[] = [
  { name: '程小满', mobile: noPassword, places: [{ merchantId: lanxin, shop: '浦东店', no: '202' }] },
  { name: '吴青禾', mobile: lockedOut, places: [{ merchantId: lanxin, shop: '浦东店', no: '203' }] },
]

export function findKnownStaff(merchantId: Id, shop: string | undefined, no: string): Partial<Staff> {
  for (const { name, mobile, places } of [...demoPeople, ...others]) {
    const place = places.find(each => each.merchantId === merchantId && each.shop === shop && each.no === no)
    if (place) return { name, mobile, gender: 'F', ...(place.levels && { levels: place.levels, isReservation: 'Y' }) }
  }
  return {}
}
