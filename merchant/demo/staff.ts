/*
 * Creates the employees of a merchant: head office first, then the staff of each shop. Within a
 * shop the advisers must exist before the beauticians, who take over an adviser's department and
 * group and are entered in that adviser's `groupUserNos`. Names and genders are drawn from
 * `random` in this order, so moving a call changes who gets which.
 */
import type { PositionNo, UserLevel } from '@/core/records/staff'
import { body, face, groupNo, levels } from '../config/organisation'
import type { Shop, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { makeName } from './names'
import { findKnownStaff } from './people'
import type { Random } from './random'

export interface StaffSize {
  headOffice: number
  advisersPerShop: number
  beauticiansPerShop: number
}

export function addStaff({ id: merchantId, shops, staff }: Salon, size: StaffSize, random: Random) {
  /** Adds an employee with a random name. For demo users, the values in `people.ts` take precedence over `fields`. */
  function addEmployee(no: string, fields: Partial<Staff>) {
    const gender = random.chance(0.06) ? 'M' : 'F'
    // Later spreads win: defaults, then `fields`, then the known staff. For merchant 12 with four
    // employees so far, the mobile number is 13700120005. Merchants' numbers stay apart below
    // 10,000 employees each.
    return staff.add({
      no,
      name: makeName(random, gender),
      gender,
      // The number contains the employee's id, so that it is unique.
      mobile: `137${String(merchantId * 10_000 + staff.size + 1).padStart(8, '0')}`,
      levels: [],
      status: 'NORMAL',
      isReservation: 'N',
      isKpiEnable: 'Y',
      shopAssigned: [],
      initRoleCode: 'USER',
      ...fields,
      ...findKnownStaff(merchantId, shops.find(shop => shop.id === fields.shopId)?.name, no),
    })
  }

  // Relies on `levels` listing the senior level of a position before the ordinary one.
  const createLevel = (positionNo: PositionNo, departmentNo: string, isSenior: boolean): UserLevel => ({
    ...levels.filter(each => each.positionNo === positionNo)[isSenior ? 0 : 1]!,
    departmentNo,
  })

  function addShopStaff(shop: Shop) {
    const shopId = shop.id
    addEmployee('001', { shopId, isKpiEnable: 'N', initRoleCode: 'SHOP' })
    const advisers = Array.from({ length: size.advisersPerShop }, (_, index) => {
      // The last adviser works on the body, but a shop's only adviser stays with the face.
      const departmentNo = index && index === size.advisersPerShop - 1 ? body : face
      return addEmployee(String(101 + index), {
        shopId,
        departmentNo,
        groupNo: groupNo(shopId, index),
        groupUserNos: [],
        levels: [createLevel('FIRST', departmentNo, !index)],
      })
    })
    for (let index = 0; index < size.beauticiansPerShop; index++) {
      // Deals beauticians out in turn: with three advisers, 201 and 204 both join 101. This needs
      // at least one adviser.
      const adviser = advisers[index % advisers.length]!
      const departmentNo = adviser.departmentNo!
      const { no } = addEmployee(String(201 + index), {
        shopId,
        departmentNo,
        groupNo: adviser.groupNo,
        groupSubNo: adviser.groupNo,
        isReservation: 'Y',
        levels: [createLevel('SECOND', departmentNo, index < 3)],
      })
      adviser.groupUserNos!.push(no)
    }
  }

  for (let index = 0; index < size.headOffice; index++) {
    addEmployee(`H${index + 1}`, { initRoleCode: index ? 'USER' : 'ROOT', isKpiEnable: 'N' })
  }
  shops.forEach(addShopStaff)
}
