import type { CustomerTarget, TargetItem } from '@/core/records/kpi'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { createRandom } from '../demo/random'
import { billsOf } from '../histories/bills'
import { coursePrice } from '../salon/bill-lines'
import { goods, services } from '../salon/config/catalogue'
import { moneyIn } from '../salon/figures'
import type { Bill, Customer, Goods, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'

type Done = Required<Pick<TargetItem, 'itemName' | 'num' | 'amount' | 'createTs'>>

/** A planned sale or service. */
type Plan = Required<Pick<TargetItem, 'itemName' | 'num' | 'amount'>>

const toPlan = ({ name, price }: Goods): Plan => ({ itemName: name, num: 1, amount: price })
const joinNames = (items: { name: string }[]) => items.map(({ name }) => name).join('+')

/** Payments credited to an employee, on the day of the payment. */
const findSales = ({ purchaseList }: Bill, { id }: Staff): Done[] => purchaseList.flatMap(({ item, num, billExtList }) => billExtList
  .filter(({ billUserList }) => billUserList.some(({ userId }) => userId === id))
  .map(({ billPaymentList, lastUpdateTs, isRepayment }) =>
    ({ itemName: joinNames(item), num: isRepayment === 'Y' ? 0 : num, amount: moneyIn(billPaymentList), createTs: lastUpdateTs })))

/** Services done by an employee. */
const findServices = ({ consumeList, submitTime }: Bill, { id }: Staff): Done[] => consumeList
  .filter(({ billUserList }) => billUserList.some(({ userId }) => userId === id))
  .map(({ item, num, worth }) => ({ itemName: joinNames(item), num, amount: worth, createTs: submitTime }))

/** Compares results with the plan. The items are marked as planned, unplanned or still to do. */
function comparePlan(done: Done[], plan: Plan | undefined, isOver: boolean): [target: number, reached: Fen, items: TargetItem[]] {
  const items: TargetItem[] = done.map(each => ({ ...each, detailState: each.itemName === plan?.itemName ? 'FINISH' : 'SURPRISE' }))
  const left = plan ? plan.num - items.reduce((sum, { detailState, num = 0 }) => sum + (detailState === 'FINISH' ? num : 0), 0) : 0
  if (plan && left > 0) {
    const amount = Math.round((plan.amount * left) / plan.num)
    items.push({ itemName: plan.itemName, num: left, amount, detailState: isOver ? 'UN_FINISH' : 'TO_FINISH' })
  }
  return [(plan?.amount ?? 0) / 100, done.reduce((sum, { amount }) => sum + amount, 0), items]
}

const customerHistory = (salon: Salon, id: Id) => (
  { bills: billsOf(salon, id), courses: salon.propertys.where(({ customerId }) => customerId === id) })

/** Returns the function that finds a customer's history, which is faster than `customerHistory` for many customers. */
export function customerHistories({ bills, propertys }: Salon): (id: Id) => ReturnType<typeof customerHistory> {
  const [billsById, coursesById] = [bills.groupBy(each => each.customerId), propertys.groupBy(each => each.customerId)]
  return id => ({ bills: billsById.get(id) ?? [], courses: coursesById.get(id) ?? [] })
}

/** Remarks on some of the targets, as employees enter them. */
const remarks = ['下次到店时介绍套餐升级，顺便送一次手部护理体验', '本月生日，已约好月底到店', '最近出差多，改约周末', '等上个疗程做完再谈续卡']

/** The month's targets with a customer: the adviser's sales of courses, the beautician's sales of goods and services. */
export function calculateTargets(
  salon: Salon, customer: Customer, [from, until]: [EpochMs, EpochMs], history = customerHistory(salon, customer.id),
): CustomerTarget[] {
  const random = createRandom()
  const isOver = until <= Date.now()
  const bills = history.bills.filter(({ status, settledTime }) => status === 'NORMAL' && settledTime)
  const inMonth = ({ createTs, amount }: Done) => createTs >= from && createTs < until && amount !== 0
  const course = history.courses.find(each => each.times > 0 && each.balanceAmount > 0
    && each.isFreeze !== 'Y' && (each.invalidTime ?? until) >= until)

  const planSale = (isAdviser: boolean): Plan | undefined => {
    if (!random.chance(0.7)) return undefined
    if (!isAdviser) return toPlan(random.pick(goods))
    const service = random.pick(services)
    return { itemName: service.name, num: 10, amount: coursePrice(service) }
  }
  const planWork = (): Plan | undefined => {
    const num = Math.max(1, Math.round(30 / (customer.serviceCycle || 30)))
    return course && { itemName: course.property[0].name, num, amount: Math.floor(course.totalPrice / course.timesTotal) * num }
  }

  return customer.users.flatMap(({ positionNo, no }) => {
    const [staff] = salon.staff.where(each => each.shopId === customer.shopId && each.no === no)
    if (!staff) return []
    random.restart(customer.id, staff.id, new Date(from).getMonth())
    const isAdviser = positionNo === 'FIRST'
    const [kpi, perf, ext] = comparePlan(bills.flatMap(bill => findSales(bill, staff)).filter(inMonth), planSale(isAdviser), isOver)
    const [consumeKpi, consumePerf, consumeExt] =
      comparePlan(bills.flatMap(bill => findServices(bill, staff)).filter(inMonth), isAdviser ? undefined : planWork(), isOver)
    const remark = random.chance(0.2) ? random.pick(remarks) : undefined
    return [{ userId: staff.id, positionNo, kpi, perf, ext, remark, consumeKpi, consumePerf, consumeExt }]
  })
}
