import type { ShopHoliday } from '@/core/records/attendance'
import type { Shop } from '@/core/records/shop'
import type { UserLevel } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import type { EpochMs, Id } from '@/core/wire'
import { couponPacks, coupons } from './config/catalogue'
import { createModels } from './config/models'
import { createDepartments, createGroups, createPositions, createRooms, levels } from './config/organisation'
import { createMetadata, type Metadata } from './metadata'
import type {
  ActionEventMapping, Annotation, Answer, Review, Bill, Consultation, Contact, Correction, Coupon, CouponPack, CrmMessage,
  Customer, CustomerAction, CustomerCard, CustomerCoupon, CustomerEvent, CustomerProperty, EventFollowUp, Booking, Room,
  ServiceAccount, ServiceLog, Staff, WorkDay,
} from './records'
import { firstId, Table } from './table'

/** One merchant with the records that several areas read and write. An area keeps its own with `perSalon`. */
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
  customers: Table<Customer>
  cards: Table<CustomerCard>
  /** Courses and deposited goods that customers have bought. */
  propertys: Table<CustomerProperty>
  bills: Table<Bill>
  corrections: Table<Correction>
  reservations: Table<Booking>
  /** To-dos about customers. */
  actions: Table<CustomerAction>
  /** What was done to finish a to-do: a booking, a coupon, a text message. */
  mappings: Table<ActionEventMapping>
  events: Table<CustomerEvent>
  eventFlows: Table<EventFollowUp>
  logs: Table<ServiceLog>
  annotations: Table<Annotation>
  /** Bills whose employees were reminded to write the service log. */
  remindedOf: Set<Id>
  assessments: Table<Review>
  coupons: Coupon[]
  couponPacks: CouponPack[]
  customerCoupons: Table<CustomerCoupon>
  consultations: Table<Consultation>
  /** The last unused SMS code of each customer. */
  smsCodes: Map<Id, string>
  /** Customers' answers to the merchant's forms. */
  answers: Table<Answer>
  serviceAccounts: Table<ServiceAccount>
  /** The employees' contacts in WeCom. */
  contacts: Table<Contact>
  /** Notifications to employees. */
  messages: Table<CrmMessage>
  workDays: WorkDay[]
  /** Days on which a whole shop is closed. */
  holidays: Table<ShopHoliday & { id: Id; shopId: Id }>
  /** How each employee has arranged the home page. */
  userConfigs: Map<Id, DashboardConfig>
  metadata: Metadata
}

export interface SalonPlan {
  id: Id
  name: string
  /** Names of the shops. */
  shops: string[]
  advisersPerShop: number
  beauticiansPerShop: number
}

/** A merchant with its configuration, and without employees, customers or any other record. */
export function createSalon({ id, name, shops: shopNames, advisersPerShop, beauticiansPerShop }: SalonPlan, now: EpochMs): Salon {
  const shops = shopNames.map((shop, index) =>
    ({ id: (id % 1000) * 10 + index + 1, name: shop, no: `0${index + 1}`, status: 'NORMAL' }))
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
    customers: new Table<Customer>(first),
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
 * Keeps an area's own records of each salon; `create` makes them when they are first asked for:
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
