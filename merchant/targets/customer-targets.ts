import type { CustomerTarget, TargetItem } from '@/core/records/kpi'
import type { PlanItem } from '@/phase-plans/records/phase-plan'
import type { PositionNo } from '@/core/records/staff'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { createRandom } from '../demo/random'
import { billsOf } from '../customers/histories/bills'
import { findLines } from '../phase-plans/plan-lines'
import { coursePrice } from '../salon/bill-lines'
import { servicesOf } from '../config/catalogue'
import { isCredited, moneyIn, type Credited } from '../salon/figures'
import type { Bill, Customer, Service, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { workOf } from './counted-work'

type Done = Required<Pick<TargetItem, 'itemName' | 'num' | 'amount' | 'createTs'>>

/** A planned sale or service. `amount` is the total for all pieces. */
export type PlannedItem = Required<Pick<TargetItem, 'itemName' | 'num' | 'amount'>> & Pick<PlanItem, 'id' | 'no' | 'propertyId'>

/** What an employee plans to sell to a customer and to do for the customer in a month. */
export interface CustomerPlan {
  sales: PlannedItem[]
  services: PlannedItem[]
  /** Target for sales, if it isn't the sum of the planned items. */
  saleTarget?: Fen
  /** Target for services, if it isn't the sum of the planned items. */
  serviceTarget?: Fen
  remark?: string
}

const toPlannedItem = ({ id, no, name, price }: Service, num = 1, amount = price * num): PlannedItem => ({
  id,
  no,
  itemName: name,
  num,
  amount,
})
const joinNames = (items: { name: string }[]) => items.map(({ name }) => name).join('+')

/**
 * Returns the sales of a bill that are credited to these employees, with an entry for each payment. Repayments of debts count as 0 pieces.
 */
const listCreditedSales = ({ purchaseList }: Bill, work: Credited): Done[] =>
  purchaseList.flatMap(({ item, num, billExtList }) =>
    billExtList
      .filter(({ billUserList }) => isCredited(billUserList, work))
      .map(({ billPaymentList, lastUpdateTs, isRepayment }) => ({
        itemName: joinNames(item),
        num: isRepayment === 'Y' ? 0 : num,
        amount: moneyIn(billPaymentList),
        createTs: lastUpdateTs,
      })),
  )

const listCreditedServices = ({ consumeList, submitTime }: Bill, work: Credited): Done[] =>
  consumeList
    .filter(({ billUserList }) => isCredited(billUserList, work))
    .map(({ item, num, worth }) => ({ itemName: joinNames(item), num, amount: worth, createTs: submitTime }))

const sumOf = (items: PlannedItem[]): Fen => items.reduce((sum, { amount }) => sum + amount, 0)

/**
 * Returns an employee's target in yuan, the result in fen, and all items that were planned or done. `detailState` says whether an item was
 * planned and whether it is done. If only a part of a planned item is done, the rest is a separate item. `isOver` says whether the month
 * has ended.
 */
function compareWithPlan(
  done: Done[],
  planned: PlannedItem[],
  target: Fen,
  isOver: boolean,
): [target: number, reached: Fen, items: TargetItem[]] {
  const isPlanned = ({ itemName }: Done) => planned.some(each => each.itemName === itemName)
  const items: TargetItem[] = done.map(each => ({ ...each, detailState: isPlanned(each) ? 'FINISH' : 'SURPRISE' }))
  for (const { itemName, num, amount } of planned) {
    const left = num - done.reduce((sum, each) => sum + (each.itemName === itemName ? each.num : 0), 0)
    if (left <= 0) continue
    items.push({ itemName, num: left, amount: Math.round((amount * left) / num), detailState: isOver ? 'UN_FINISH' : 'TO_FINISH' })
  }
  return [target / 100, done.reduce((sum, { amount }) => sum + amount, 0), items]
}

const findBillsAndCourses = (salon: Salon, id: Id) => ({
  bills: billsOf(salon, id),
  courses: salon.propertys.where(({ customerId }) => customerId === id),
})

/**
 * Returns a function that finds a customer's bills and courses. It is faster than `findBillsAndCourses` for many customers, but doesn't
 * notice later changes.
 */
export function createHistoryFinder({ bills, propertys }: Salon): (id: Id) => ReturnType<typeof findBillsAndCourses> {
  const [billsById, coursesById] = [bills.groupBy(each => each.customerId), propertys.groupBy(each => each.customerId)]
  return id => ({ bills: billsById.get(id) ?? [], courses: coursesById.get(id) ?? [] })
}

const remarks = [
  '下次到店时介绍套餐升级，顺便送一次手部护理体验',
  '本月生日，已约好月底到店',
  '最近出差多，改约周末',
  '等上个疗程做完再谈续卡',
]

type BillsAndCourses = ReturnType<typeof findBillsAndCourses>

function wasRegisteredBefore({ createTs }: Customer, from: EpochMs) {
  const today = new Date()
  return createTs < Math.min(from, new Date(today.getFullYear(), today.getMonth()).getTime())
}

/** Returns a random plan of an employee for a customer, which is the same at each call. It is empty for new customers. */
export function inventCustomerPlan(
  customer: Customer,
  staff: Staff,
  positionNo: PositionNo,
  [from, until]: [EpochMs, EpochMs],
  { courses }: BillsAndCourses,
): CustomerPlan {
  if (!wasRegisteredBefore(customer, from)) return { sales: [], services: [] }
  const random = createRandom()
  random.restart(customer.id, staff.id, new Date(from).getMonth())
  const isAdviser = positionNo === 'FIRST'

  function planSale(): PlannedItem[] {
    if (!random.chance(0.7)) return []
    const service = random.pick(servicesOf(customer.departmentNo))
    return [isAdviser ? toPlannedItem(service, 10, coursePrice(service)) : toPlannedItem(service)]
  }
  /**
   * Returns the customer's first usable course, with the number of uses to expect in a month. The list is empty for advisers and without
   * such a course.
   */
  function planServices(): PlannedItem[] {
    const course = courses.find(
      each => each.times > 0 && each.balanceAmount > 0 && each.isFreeze !== 'Y' && (each.invalidTime ?? until) >= until,
    )
    if (isAdviser || !course) return []
    const num = Math.max(1, Math.round(30 / (customer.serviceCycle || 30)))
    return [
      { propertyId: course.id, itemName: course.property[0]!.name, num, amount: Math.floor(course.totalPrice / course.timesTotal) * num },
    ]
  }
  return { sales: planSale(), services: planServices(), remark: random.chance(0.2) ? random.pick(remarks) : undefined }
}

/** Converts the saved items of a plan, whose prices are in yuan. */
const toPlannedItems = (items: PlanItem[]) =>
  items.map(({ name, num = 1, numPrice = 0 }): PlannedItem => ({ itemName: name, num, amount: Math.round(numPrice * 100) }))

function findSavedPlan(salon: Salon, customer: Customer, { id: userId }: Staff, from: EpochMs): CustomerPlan | undefined {
  const date = new Date(from)
  const line = findLines(salon, { userId, year: date.getFullYear(), month: date.getMonth() + 1 }).get(customer.id)
  return (
    line && {
      sales: toPlannedItems(line.ext),
      services: toPlannedItems(line.serviceExt),
      saleTarget: line.kpi.cashKpi,
      serviceTarget: line.kpi.serviceKpi,
      remark: line.remark || undefined,
    }
  )
}

/**
 * Returns the targets and results for a customer in a month, one entry for each employee who is assigned to the customer. The targets
 * of a beautician come from the saved plan. Without one, and for advisers, they are invented.
 */
export function calculateCustomerTargets(
  salon: Salon,
  customer: Customer,
  period: [EpochMs, EpochMs],
  history = findBillsAndCourses(salon, customer.id),
): CustomerTarget[] {
  const [from, until] = period
  const isOver = until <= Date.now()
  const bills = history.bills.filter(({ status, settledTime }) => status === 'NORMAL' && settledTime)
  const inMonth = ({ createTs, amount }: Done) => createTs >= from && createTs < until && amount !== 0

  return customer.users.flatMap(({ positionNo, no }) => {
    const [staff] = salon.staff.where(each => each.shopId === customer.shopId && each.no === no)
    if (!staff) return []
    const work = workOf({ staff, positionNo })
    const saved = positionNo === 'SECOND' ? findSavedPlan(salon, customer, staff, from) : undefined
    const plan = saved ?? inventCustomerPlan(customer, staff, positionNo, period, history)
    const [kpi, perf, ext] = compareWithPlan(
      bills.flatMap(bill => listCreditedSales(bill, work)).filter(inMonth),
      plan.sales,
      plan.saleTarget ?? sumOf(plan.sales),
      isOver,
    )
    const [consumeKpi, consumePerf, consumeExt] = compareWithPlan(
      bills.flatMap(bill => listCreditedServices(bill, work)).filter(inMonth),
      plan.services,
      plan.serviceTarget ?? sumOf(plan.services),
      isOver,
    )
    return [{ userId: staff.id, positionNo, kpi, perf, ext, remark: plan.remark, consumeKpi, consumePerf, consumeExt }]
  })
}
