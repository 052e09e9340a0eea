import type { EpochMs, Id } from '@/core/wire'
import type { Area } from '../area'
import * as areas from '../areas'
import { createSalon, type Salon, type SalonPlan } from '../salon/salon'
import { addActions } from './actions'
import { reassignCustomers } from './assignments'
import { addConsultations } from './consultations'
import { addContacts } from './contacts'
import { addCoupons } from './coupons'
import { addCustomers } from './customers'
import { enlargeSalon } from './enlarge'
import { addEvents } from './events'
import { addShowcaseLogs } from './logs'
import { addNotifications } from './notifications'
import { lanxin, yuerong } from './people'
import { addPhases } from './phases'
import { addProfileAnswers } from './profile-answers'
import { createRandom } from './random'
import { addLogsAndReviews, addShowcaseReview } from './reviews'
import { addServiceAccounts } from './service-accounts'
import { addShowcase } from './showcase'
import { addStaff } from './staff'
import type { DemoStep } from './step'
import { arrangeToday } from './today'
import { simulateVisits } from './simulation'

interface DemoPlan extends SalonPlan {
  headOffice: number
  customers: number
  /** Number of customers in the small data set for tests, which also contains every kind of record. */
  fewCustomers: number
}

const plans: DemoPlan[] = [
  {
    id: lanxin,
    name: '兰心美业',
    shops: ['徐汇店', '静安店', '浦东店'],
    headOffice: 4,
    advisersPerShop: 3,
    beauticiansPerShop: 8,
    customers: 2000,
    fewCustomers: 300,
  },
  {
    id: yuerong,
    name: '悦容美肤',
    shops: ['虹桥店'],
    headOffice: 1,
    advisersPerShop: 1,
    beauticiansPerShop: 3,
    customers: 60,
    fewCustomers: 20,
  },
]

/** Steps that create the shared records, in chronological order: each step reads the records that the earlier steps have added. */
const steps: DemoStep[] = [
  addServiceAccounts,
  addContacts,
  simulateVisits,
  arrangeToday,
  addEvents,
  addActions,
  addLogsAndReviews,
  reassignCustomers,
  addShowcase,
  addShowcaseLogs,
  addConsultations,
  addCoupons,
  addProfileAnswers,
  addPhases,
  addNotifications,
  addShowcaseReview,
]
const showcase: DemoStep[] = [addShowcase, addShowcaseLogs, addShowcaseReview]

/** Amount of demo data: "large" is the usual one, "small" is for tests, "huge" for measurements. */
export type DemoSize = 'huge' | 'large' | 'small'

/**
 * Returns the demo merchants, by id, with data of the last 20 months. The data is the same at every start, except that dates are
 * counted from `now`.
 */
export function openSalons(now: EpochMs, size: DemoSize = 'large'): Map<Id, Salon> {
  return new Map(plans.map(plan => [plan.id, createDemoSalon(plan, size, now)]))
}

/** Returns the seed for an area's random numbers. Each area has its own, so that new areas don't change the data of others. */
const seedOf = (name: string) => [...name].reduce((sum, letter) => sum * 31 + letter.charCodeAt(0), 0)

function createDemoSalon(plan: DemoPlan, size: DemoSize, now: EpochMs): Salon {
  const salon = createSalon(plan, now)
  const random = createRandom(plan.id)
  addStaff(salon, plan, random)
  addCustomers(salon, size === 'small' ? plan.fewCustomers : plan.customers, random, now)
  for (const step of steps) if (plan.id === lanxin || !showcase.includes(step)) step(salon, random, now)
  for (const [name, { addDemoData }] of Object.entries<Area>(areas)) addDemoData?.(salon, createRandom(seedOf(name) + plan.id), now)
  if (size === 'huge' && plan.id === lanxin) enlargeSalon(salon, random, now)
  return salon
}
