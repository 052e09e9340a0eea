import { ageFromBirthday } from '@/core/format/age'
import { formatTime } from '@/core/format/dates'
import { visibleMobile } from '@/core/format/mobile-number'
import { getPositionName } from '@/core/metadata/position-name'
import type { CustomerDetail } from '@/core/records/customer'
import type { PositionNo } from '@/core/records/staff'
import { metadata } from '@/core/services'
import { loadBadges } from '../customer-classes/badges'
import { getStaffNames } from '../staff-assignment/staff-names'
import type { DescribeAttribute } from '../item-form/profile-items'

type Attributes = Partial<CustomerDetail>

const genderOf = ({ gender }: Attributes) => ({ F: '女', M: '男' })[gender!] ?? '--'

function birthdayOf({ birthYear, birthDay, birthType }: Attributes) {
  const date = [birthYear, birthDay].filter(Boolean).join('-')
  return date ? `${date} (${birthType === 'L' ? '阴历' : '阳历'})` : '--'
}

function ageOf({ birthYear, birthDay, birthType }: Attributes) {
  if (!birthYear) return '--'
  return String(
    birthDay ? ageFromBirthday(`${birthYear}-${birthDay}`, birthType === 'S' ? 'Y' : 'N') : ageFromBirthday(`${birthYear}-01-01`),
  )
}

/** Names that belong to the ids and codes in a customer's record. */
export interface AttributeNames {
  shop?: string
  source?: string
  grade?: string
  classes: string
  /** For each position, its name in the shop and the names of the customer's employees. */
  staff: Record<'FIRST' | 'SECOND', [position: string, names: string]>
}

/**
 * Loads the names for the ids and codes in a customer's record. If only the customer classes can't be loaded, `classes` can be incomplete
 * or empty.
 */
export async function loadAttributeNames(customer: CustomerDetail): Promise<AttributeNames> {
  const { shopId, departmentNo } = customer
  const [models, classes] = await Promise.all([
    metadata.get(['shop', 'source', 'customerGradeConfig', 'user', 'position', 'merchantConfig']),
    loadBadges(customer),
  ])
  const staffIn = (position: PositionNo): [positionName: string, employees: string] => [
    getPositionName(shopId, departmentNo, models.position, position),
    getStaffNames({ shopId, users: customer.users?.filter(({ positionNo }) => positionNo === position) }, models.user),
  ]
  return {
    shop: models.shop?.find(({ id }) => id === shopId)?.name,
    source: models.source?.find(({ code }) => code === customer.sourceCode)?.name,
    grade: models.customerGradeConfig?.find(({ no }) => no === customer.gradeNo)?.name,
    classes: classes.map(({ shortName }) => shortName).join('、'),
    staff: { FIRST: staffIn('FIRST'), SECOND: staffIn('SECOND') },
  }
}

/**
 * Returns a function for forms that converts an attribute of the customer, such as the birthday, to a label and a value. For the customer's
 * employees, the label is the name of their position in the shop.
 */
export function attributeDescriber(customer: CustomerDetail, { shop, source, grade, classes, staff }: AttributeNames): DescribeAttribute {
  const values: Record<string, string | undefined> = {
    name: customer.name,
    gender: genderOf(customer),
    birthDay: birthdayOf(customer),
    age: ageOf(customer),
    mobile: visibleMobile(customer.mobile),
    point: customer.point && String((customer.point.onlinePoint ?? 0) / 100),
    shopName: shop,
    sourceCode: source,
    gradeNo: grade,
    classify: classes,
  }
  const positions: Record<string, [string, string]> = { firstUsers: staff.FIRST, secondUsers: staff.SECOND }
  return ({ name = '', value = '' }) => {
    const [label, employees] = positions[value] ?? []
    return employees === undefined ? [name, values[value] || '--'] : [label || name, employees || '--']
  }
}

/** Returns the customer's personal data with labels, for the head of a profile. */
export function personalData(customer: CustomerDetail, { staff: { FIRST, SECOND } }: AttributeNames): [label: string, value: string][] {
  const mobile = visibleMobile(customer.mobile)
  return [
    ['姓名', customer.name],
    ['档案号', customer.no ?? ''],
    ...(mobile ? [['手机号', mobile] as [string, string]] : []),
    ['性别', genderOf(customer)],
    // As on the customer's page, a birthday without a calendar is lunar.
    ['生日', birthdayOf({ ...customer, birthType: customer.birthType ?? 'L' })],
    [FIRST[0] || '顾问', FIRST[1]],
    [SECOND[0] || '美容师', SECOND[1]],
  ]
}

export const lastChangeTime = ({ lastUpdateTs, registerDate }: CustomerDetail) =>
  formatTime(lastUpdateTs || registerDate, 'YYYY-MM-DD HH:mm', '')
