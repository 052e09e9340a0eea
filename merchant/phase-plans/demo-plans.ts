/*
 * Invents the beauticians' monthly plans, shop by shop and from the oldest month to the current
 * one. The results of the month before give a beautician's targets, and these limit how many
 * customers are planned. Each planned customer gets a stored line, and the plan refers to these
 * lines. Approved plans then have their targets applied, while submitted ones are announced to the
 * adviser who has to decide.
 */
import type { PlanItem, PlanStatus, PlanTargets } from '@/phase-plans/records/phase-plan'
import { body } from '../config/organisation'
import type { DemoStep } from '../demo/step'
import { addNotification } from '../notifications/notify-staff'
import type { Customer, Staff } from '../salon/records'
import { day, hour, midnight } from '../salon/time'
import { createHistoryFinder, inventCustomerPlan, type CustomerPlan, type PlannedItem } from '../targets/customer-targets'
import { findBillsOfMonth, type MonthScope } from '../targets/employees'
import { applyTargets, findAdviser, findEmployeeTargets, plansOf } from './month-plans'
import { measurePlanFigures } from './plan-figures'
import { storeLine, type StoredLine } from './plan-lines'

/** Statuses of this month's plans. The beauticians of a shop get them in turn; with `undefined`, a beautician has no plan. */
const currentStates: (PlanStatus | undefined)[] = ['FINALIZE', 'FINALIZE', 'FINALIZE', 'SUBMIT', 'CANCEL', 'FINALIZE', 'REFUSE', undefined]

const reasons = {
  newcomer: ['建档后还没到店，先邀请体验一次'],
  face: ['换季皮肤干燥，需要加强护理', '上次做完反馈很好', '最近聚会多，想状态好一点'],
  body: ['久坐肩颈紧张，坚持护理才有效果', '上次做完反馈很好', '手脚容易凉，想调理一下'],
}
const gestures = ['到店时准备一杯热的桂圆红枣茶', '生日当天送手写贺卡', '护理后发一张对比照片', '提前把床位暖好']

/**
 * Converts a planned total into a price per unit. `price` stays in fen; the other prices are in
 * yuan. As the unit is rounded first, `numPrice` can differ slightly from the total: 10,000 fen
 * for 3 pieces gives a unit of 3,333 and a `numPrice` of 99.99.
 */
const toItem = ({ itemName: name, num, amount, ...ids }: PlannedItem): PlanItem => {
  const unit = Math.round(amount / num)
  return {
    ...ids,
    name,
    shortName: name,
    isAdd: 'Y',
    price: unit,
    priceStr: unit / 100,
    inputPrice: unit / 100,
    num,
    numPrice: (unit * num) / 100,
    showInputAmount: false,
  }
}

/**
 * Returns the next multiple of `step`, and at least one step: with a step of 100,000, 230,000
 * becomes 300,000 and 0 becomes 100,000. So a beautician without results still gets a target.
 */
const roundUp = (value: number, step: number) => Math.max(1, Math.ceil(value / step)) * step

/**
 * Adds the beauticians' monthly plans of the last three months. Those of this month have every status, and submitted ones notify the
 * adviser.
 */
export const addDemoPlans: DemoStep = (salon, random, now) => {
  const historyOf = createHistoryFinder(salon)
  const today = new Date(now)
  // The key must be built in the same way as in the lookup for each beautician below.
  const customersOf = salon.customers.groupBy(({ shopId, distributionSubUserNo }) => `${shopId}-${distributionSubUserNo}`)

  /** Stores what an employee plans for a customer in a month. In some lines, `adviser` is named as the employee who helps. */
  function addLine(
    customer: Customer,
    staff: Staff,
    { sales, services }: CustomerPlan,
    { year, month }: MonthScope,
    adviser: Staff,
  ): StoredLine {
    // Without planned services, the sold items are taken as the ones to be used, so that the
    // service targets aren't empty. This affects only the targets; `serviceExt` stays empty.
    const used = services.length ? services : sales
    const kind = customer.departmentNo === body ? 'body' : 'face'
    const sumOf = (items: PlannedItem[]) => items.reduce((sum, { amount }) => sum + amount, 0)
    return storeLine(salon, {
      userId: staff.id,
      year,
      month,
      customerId: customer.id,
      viTags: customer.viTags ?? [],
      kpi: {
        customerTimesKpi: Math.max(
          1,
          used.reduce((sum, { num }) => sum + num, 0),
        ),
        cashKpi: sumOf(sales),
        serviceKpi: sumOf(used),
      },
      ext: sales.map(toItem),
      serviceExt: services.map(toItem),
      purpose: sales.length ? random.pick(reasons[customer.lastServiceTime ? kind : 'newcomer']) : '',
      helper: sales.length && random.chance(0.5) ? adviser.name : '',
      remark: random.chance(0.3) ? random.pick(gestures) : '',
    })
  }

  for (const shop of salon.shops) {
    const beauticians = salon.staff.where(({ shopId, groupSubNo }) => shopId === shop.id && !!groupSubNo)
    for (const ago of [2, 1, 0]) {
      // `Date` carries months below zero over to the year before: in January, two months ago is
      // month -2, which is November. That is why year and month are read from `start` and not
      // calculated from today.
      const monthStart = (months: number) => new Date(today.getFullYear(), today.getMonth() - ago + months)
      const start = monthStart(0)
      const scope: MonthScope = {
        shopId: shop.id,
        year: start.getFullYear(),
        month: start.getMonth() + 1,
        from: start.getTime(),
        until: monthStart(1).getTime(),
      }
      const lastMonth = { ...scope, from: monthStart(-1).getTime(), until: start.getTime() }
      const bills = findBillsOfMonth(salon, lastMonth)

      for (const [place, staff] of beauticians.entries()) {
        const adviser = findAdviser(salon, staff)
        // Plans of past months are all approved. This month the statuses repeat after eight
        // beauticians, so the ninth gets the first one again.
        const status = ago ? 'FINALIZE' : currentStates[place % currentStates.length]
        if (!adviser || !status) continue
        random.restart(staff.id, ago)
        const results = measurePlanFigures(bills, { ...lastMonth, userIds: [staff.id] })
        const key = { userId: staff.id, year: scope.year, month: scope.month }
        // Targets that the shop's owner has set for the beautician replace the calculated ones.
        const kpi: PlanTargets = {
          cashKpi: roundUp(results.cashKpi, 100_000),
          serviceKpi: roundUp(results.serviceKpi, 100_000),
          customerCountKpi: roundUp(results.customerCountKpi, 5),
          customerTimesKpi: roundUp(results.customerTimesKpi, 5),
          newCustomerKpi: random.between(1, 4),
          ...findEmployeeTargets(salon, key),
        }
        // Customers for whom nothing was invented are dropped before the limit is applied, so they
        // don't take up places. Lines are stored only after it, so that no line exists for a
        // customer who isn't in the plan.
        const planned = (customersOf.get(`${shop.id}-${staff.no}`) ?? [])
          .filter(({ isInvalid }) => isInvalid === 'N')
          .flatMap(customer => {
            const plan = inventCustomerPlan(customer, staff, 'SECOND', [scope.from, scope.until], historyOf(customer.id))
            return plan.sales.length || plan.services.length ? [{ customer, plan }] : []
          })
          .slice(0, kpi.customerCountKpi)
          .map(({ customer, plan }) => ({ customer, line: addLine(customer, staff, plan, scope, adviser) }))
        const isOpen = status === 'SUBMIT'
        // A submitted plan dates from 18:00 yesterday. Others are made on the second day of their
        // month between 9:00 and 20:00, but at least three hours ago, because their last update is
        // two hours later and mustn't lie in the future.
        const createTs = isOpen
          ? midnight(now, -1) + 18 * hour
          : Math.min(scope.from + day + random.between(9 * 60, 20 * 60) * 60_000, now - 3 * hour)
        const plan = plansOf(salon).add({
          ...key,
          shopId: shop.id,
          departmentNo: staff.departmentNo,
          adviserId: adviser.id,
          status,
          ...(status === 'REFUSE' && { refuseReason: '销售目标偏低，请给销售期的顾客补上项目' }),
          kpi,
          customers: planned.map(({ customer, line }) => ({ customerId: customer.id, viTags: line.viTags, line })),
          createTs,
          lastUpdateTs: isOpen ? createTs : createTs + 2 * hour,
        })
        // Needs the stored plan, and applies to past months as well. Plans with other statuses
        // leave the targets as they are.
        if (status === 'FINALIZE') applyTargets(salon, plan)
        if (!isOpen) continue
        addNotification(salon, {
          userId: adviser.id,
          module: 'VI_MONTH_KPI',
          text: `${staff.name}提交了${scope.month}月的顾客六期管理表，请审批`,
          ext: { id: plan.id, type: 'SECOND', ...key },
          sendTime: createTs,
        })
      }
    }
  }
}
