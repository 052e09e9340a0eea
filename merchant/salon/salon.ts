import type { ShopHoliday } from '@/core/records/attendance'
import type { Shop } from '@/core/records/shop'
import type { UserLevel } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import type { EpochMs, Id } from '@/core/wire'
import { couponPacks, coupons } from '../config/catalogue'
import { createModels } from '../config/models'
import { createDepartments, createGroups, createPositions, createRooms, levels } from '../config/organisation'
import { CustomerTable } from './customer-table'
import { createMetadata, type Metadata } from './metadata'
import type {
  ActionEventMapping,
  Annotation,
  Answer,
  Review,
  Bill,
  Consultation,
  Contact,
  Correction,
  Coupon,
  CouponPack,
  CrmMessage,
  CustomerAction,
  CustomerCard,
  CustomerCoupon,
  CustomerEvent,
  CustomerProperty,
  EventFollowUp,
  Booking,
  Room,
  ServiceAccount,
  ServiceLog,
  Staff,
  WorkDay,
} from './records'
import { firstId, Table } from './table'

/** Merchant with the records that several areas use. Records of a single area are kept with `perSalon`. */
export interface Salon {
  id: Id
  name: string
  shops: Shop[]
  rooms: Room[]
  departments: ReturnType<typeof createDepartments>
  positions: ReturnType<typeof createPositions>
  levels: Omit<UserLevel, 'departmentNo'>[]
  groups: ReturnType<typeof createGroups>
  staff: Table<Staff>
  customers: CustomerTable
  cards: Table<CustomerCard>
  /** Courses and deposited goods that belong to customers. */
  propertys: Table<CustomerProperty>
  bills: Table<Bill>
  corrections: Table<Correction>
  reservations: Table<Booking>
  actions: Table<CustomerAction>
  /** Bookings, coupons and text messages with which to-dos were finished. */
  mappings: Table<ActionEventMapping>
  events: Table<CustomerEvent>
  eventFlows: Table<EventFollowUp>
  logs: Table<ServiceLog>
  annotations: Table<Annotation>
  /** Ids of the bills whose employee was reminded to write the service log. */
  remindedOf: Set<Id>
  assessments: Table<Review>
  coupons: Coupon[]
  couponPacks: CouponPack[]
  customerCoupons: Table<CustomerCoupon>
  consultations: Table<Consultation>
  /** Last SMS code of each customer that hasn't been used. */
  smsCodes: Map<Id, string>
  answers: Table<Answer>
  serviceAccounts: Table<ServiceAccount>
  contacts: Table<Contact>
  messages: Table<CrmMessage>
  workDays: WorkDay[]
  holidays: Table<ShopHoliday & { id: Id; shopId: Id }>
  userConfigs: Map<Id, DashboardConfig>
  metadata: Metadata
}

export interface SalonPlan {
  id: Id
  name: string
  shops: string[]
  advisersPerShop: number
  beauticiansPerShop: number
}

/** Creates a merchant with its configuration, but without employees, customers and other records. */
export function createSalon({ id, name, shops: shopNames, advisersPerShop, beauticiansPerShop }: SalonPlan, now: EpochMs): Salon {
  const shops = shopNames.map((shop, index) => ({ id: (id % 1000) * 10 + index + 1, name: shop, no: `0${index + 1}`, status: 'NORMAL' }))
  const first = firstId(id)
  const salon = {
    id,
    name,
    shops,
    rooms: createRooms(shops, Math.ceil((beauticiansPerShop + 1) / 2)),
    departments: createDepartments(shops),
    positions: createPositions(shops),
    levels,
    groups: createGroups(shops, advisersPerShop),
    staff: new Table<Staff>(first),
    customers: new CustomerTable(first),
    cards: new Table<CustomerCard>(first),
    propertys: new Table<CustomerProperty>(first),
    bills: new Table<Bill>(first),
    corrections: new Table<Correction>(first),
    reservations: new Table<Booking>(first),
    actions: new Table<CustomerAction>(first),
    mappings: new Table<ActionEventMapping>(first),
    events: new Table<CustomerEvent>(first),
    eventFlows: new Table<EventFollowUp>(first),
    logs: new Table<ServiceLog>(first),
    annotations: new Table<Annotation>(first),
    remindedOf: new Set<Id>(),
    assessments: new Table<Review>(first),
    coupons,
    couponPacks,
    customerCoupons: new Table<CustomerCoupon>(first),
    consultations: new Table<Consultation>(first),
    smsCodes: new Map<Id, string>(),
    answers: new Table<Answer>(first),
    serviceAccounts: new Table<ServiceAccount>(first),
    contacts: new Table<Contact>(first),
    messages: new Table<CrmMessage>(first),
    workDays: [],
    holidays: new Table<ShopHoliday & { id: Id; shopId: Id }>(first),
    userConfigs: new Map<Id, DashboardConfig>(),
  }
  return { ...salon, metadata: createMetadata(createModels(salon), now) }
}

/**
 * Keeps an area's own records separately for each salon. Returns a function that returns the records of a salon. `create` creates them
 * when they are needed for the first time:
 *
 *     export const plansOf = perSalon(({ id }) => new Table<MonthPlan>(firstId(id)))
 *     plansOf(salon).add({ … })
 */
export function perSalon<Data>(create: (salon: Salon) => Data): (salon: Salon) => Data {
  const known = new WeakMap<Salon, Data>()
  return salon => {
    if (!known.has(salon)) known.set(salon, create(salon))
    return known.get(salon)!
  }
}
