import type { ShopHoliday } from '@/core/records/attendance'
import type { Shop } from '@/core/records/shop'
import type { DashboardConfig } from '@/core/records/user-config'
import type { EpochMs, Id } from '@/core/wire'
import { addAftermath } from './aftermath'
import { createWorkDays, planShifts, type WorkDay } from './attendance'
import { couponPacks, coupons } from './catalogue'
import { recordDeals } from './consultations'
import { createContacts, type Contact } from './contacts'
import { createCustomers } from './customers'
import { fillForms } from './filled-forms'
import { giveCoupons } from './gifts'
import { handOver } from './hand-overs'
import { writeShowcaseLogs } from './logs'
import { createMessages, type CrmMessage } from './messages'
import { createMetadata, type Metadata } from './metadata'
import { createModels } from './models'
import { noticeCustomers } from './notices'
import { lanxin, yuerong } from './people'
import { createRandom } from './random'
import type {
  ActionEventMapping, Annotation, Answer, Assessment, Bill, Consultation, Correction, Coupon, CouponPack, Customer, CustomerAction, CustomerCard,
  CustomerCoupon, CustomerEvent, CustomerProperty, EventFollowUp, Reservation, Room, ServiceLog, Staff,
} from './records'
import { remindOfCustomers } from './reminders'
import { createServiceAccounts, type ServiceAccount } from './service-accounts'
import { addShowcase } from './showcase'
import { createDepartments, createGroups, createPositions, createStaff, levels, type Size } from './staff'
import { firstId, Table } from './table'
import { midnight } from './time'
import { createToDos } from './to-dos'
import { arrangeToday } from './today'
import { liveThroughTheYear } from './year'

/** One merchant with all its records: the one place where the server's routes read and write them. */
export interface Salon {
  id: Id
  name: string
  shops: Shop[]
  rooms: Room[]
  departments: ReturnType<typeof createDepartments>
  positions: ReturnType<typeof createPositions>
  levels: typeof levels
  groups: ReturnType<typeof createGroups>
  staff: Table<Staff>
  customers: Table<Customer>
  /** Members' cards, and the courses that customers have bought. */
  cards: Table<CustomerCard>
  propertys: Table<CustomerProperty>
  bills: Table<Bill>
  corrections: Table<Correction>
  reservations: Table<Reservation>
  actions: Table<CustomerAction>
  /** What was done under them. */
  mappings: Table<ActionEventMapping>
  events: Table<CustomerEvent>
  eventFlows: Table<EventFollowUp>
  logs: Table<ServiceLog>
  annotations: Table<Annotation>
  /** The bills whose staff have been reminded to write about them. */
  remindedOf: Set<Id>
  assessments: Table<Assessment>
  coupons: Coupon[]
  couponPacks: CouponPack[]
  customerCoupons: Table<CustomerCoupon>
  consultations: Table<Consultation>
  /** The codes that customers were sent last and can still use. */
  smsCodes: Map<Id, string>
  /** What the customers' files say, by the merchant's forms. */
  answers: Table<Answer>
  serviceAccounts: Table<ServiceAccount>
  /** Whom the staff know in WeCom. */
  contacts: Table<Contact>
  /** What the staff are told of. */
  messages: Table<CrmMessage>
  workDays: WorkDay[]
  /** Days on which all of a shop is closed. */
  holidays: (ShopHoliday & { shopId: Id })[]
  /** How each member of staff has arranged her home page. */
  userConfigs: Map<Id, DashboardConfig>
  metadata: Metadata
}

interface Plan {
  id: Id
  name: string
  shops: string[]
  size: Size & { customers: number }
}

function createRooms(shops: Shop[], count: number): Room[] {
  return shops.flatMap(shop => Array.from({ length: count }, (_, index) => {
    const id = shop.id * 100 + index * 10
    const no = String(301 + index)
    const beds = ['A', 'B'].map((bed, place) => ({ id: id + place + 1, no: `${no}${bed}`, name: `${bed}床` }))
    return { id, no, name: `${no}室`, shopId: shop.id, beds }
  }))
}

const plans: Plan[] = [
  {
    id: lanxin,
    name: '兰心美业',
    shops: ['徐汇店', '静安店', '浦东店'],
    size: { headOffice: 4, advisersPerShop: 3, beauticiansPerShop: 8, customers: 2000 },
  },
  {
    id: yuerong,
    name: '悦容美肤',
    shops: ['虹桥店'],
    size: { headOffice: 1, advisersPerShop: 1, beauticiansPerShop: 3, customers: 60 },
  },
]

/** The merchants of this server, by id. */
export function openSalons(now: EpochMs): Map<Id, Salon> {
  return new Map(plans.map(plan => [plan.id, createSalon(plan, now)]))
}

/** Makes a merchant that has been running for years; the same one every time, with its dates counted from now. */
function createSalon({ id, name, shops: shopNames, size }: Plan, now: EpochMs): Salon {
  const random = createRandom(id)
  const shops = shopNames.map((shop, index) =>
    ({ id: (id % 1000) * 10 + index + 1, name: shop, no: `0${index + 1}`, status: 'NORMAL' }))
  const first = firstId(id)
  const staff = createStaff({ random, merchantId: id, shops, size })
  const customers = createCustomers({ random, now, merchantId: id, staff, count: size.customers })
  const salon = {
    id,
    name,
    shops,
    rooms: createRooms(shops, Math.ceil((size.beauticiansPerShop + 1) / 2)),
    departments: createDepartments(shops),
    positions: createPositions(shops),
    levels,
    groups: createGroups(shops, size.advisersPerShop),
    staff,
    customers,
    cards: new Table<CustomerCard>(first),
    propertys: new Table<CustomerProperty>(first),
    bills: new Table<Bill>(first),
    corrections: new Table<Correction>(first),
    reservations: new Table<Reservation>(first),
    actions: new Table<CustomerAction>(first),
    mappings: new Table<ActionEventMapping>(first),
    events: new Table<CustomerEvent>(first),
    eventFlows: new Table<EventFollowUp>(first),
    logs: new Table<ServiceLog>(first),
    annotations: new Table<Annotation>(first),
    remindedOf: new Set<Id>(),
    assessments: new Table<Assessment>(first),
    coupons,
    couponPacks,
    customerCoupons: new Table<CustomerCoupon>(first),
    consultations: new Table<Consultation>(first),
    smsCodes: new Map<Id, string>(),
    answers: new Table<Answer>(first),
    serviceAccounts: createServiceAccounts(id, shops),
    contacts: createContacts(id, staff, customers),
    workDays: createWorkDays(staff.values(), createRandom(id + 1), now),
    holidays: shops.map(shop => ({ id: shop.id, shopId: shop.id, checkDate: midnight(now, 14) })),
    userConfigs: new Map<Id, DashboardConfig>(),
    messages: new Table<CrmMessage>(first),
  }
  const complete: Salon = { ...salon, metadata: createMetadata(createModels(salon), now) }
  liveThroughTheYear(complete, random, now)
  arrangeToday(complete, now)
  planShifts(complete, now)
  const toDos = createToDos(complete, random, now)
  noticeCustomers(complete, toDos, random, now)
  remindOfCustomers(complete, toDos, random, now)
  addAftermath(complete, toDos, random, now)
  handOver(complete, random, now)
  if (id === lanxin) {
    addShowcase(complete, toDos, random, now)
    writeShowcaseLogs(complete, random, now)
  }
  recordDeals(complete)
  giveCoupons(complete, random, now)
  fillForms(complete, random, now)
  complete.messages = createMessages(complete, now)
  return complete
}
