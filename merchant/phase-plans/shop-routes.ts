import type {
  getCountedCustomers,
  getShopCountReport,
  getShopTargetReport,
  saveCustomerTargets,
  saveShopTarget,
} from '@/phase-plans/calls/phase-reports'
import type { LineTargets } from '@/phase-plans/records/phase-plan'
import type { Id } from '@/core/wire'
import { customerTargetChange, shopTargetChange } from '@/phase-plans/records/phase-report'
import { parseChoices, type Routes, type StaffCall } from '../api'
import { found, ok, page, Refusal } from '../replies'
import { managesShop } from '../appointments/booking-permissions'
import { addUp } from '../salon/figures'
import { formatMonth, type Period } from '../salon/periods'
import type { Salon } from '../salon/salon'
import { listOf } from '../scope'
import { seesShop } from '../sign-in/roles'
import { addUpEmployeeTargets } from '../targets/set-targets'
import { classifyCustomers, customerKinds, toMonthCounts, type CustomerKind } from './customer-counts'
import { getLine } from './plan-lines'
import { addUpTargets, listCustomerTargets, orders } from './shop-targets'
import { findPhaseTarget, isWholeNumber, storePhaseTarget } from './targets'

/** Names under which the targets are saved, by the operation (`optType`) in the request. */
const savedNames = {
  savaCash: 'cash',
  savaService: 'service',
  savaClk: 'viClk',
  savaNewCustomer: 'viNewCustomer',
  savaYlck: 'viYlsk',
  savaCsk: 'ViCsk',
  savaXsq: 'viXsq',
} as const
export type ShopTarget = (typeof savedNames)[keyof typeof savedNames]

/** `period` is a month such as "2026-12". */
export const createShopTargetKey = (id: Id, period: string, name: ShopTarget) => ({ owner: 'shop' as const, id, period, name })

function parseScope(call: Pick<StaffCall, 'me' | 'role' | 'query'>): Period & { shopId: Id } {
  const { me, query } = call
  const [shopId, from, until] = [Number(query.shopId), Number(query.startTime), Number(query.endTime) + 1]
  if (!(from > 0 && until > from)) throw new Refusal('INVALID_PARAMS', '请选择月份')
  if (!managesShop(call) || !seesShop(me, shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有查看该门店的权限')
  return { shopId, from, until }
}

/** Refuses the request if the user doesn't manage the shop, or if the month is over. */
function refuseUnlessManager(call: Pick<StaffCall, 'me' | 'role'>, shopId: Id | undefined, year: number, month: number) {
  if (!managesShop(call) || !seesShop(call.me, shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有权限设置该门店的目标')
  if (!(new Date(year, month).getTime() > Date.now())) throw new Refusal('INVALID_PARAMS', '不能修改已过去的月份')
}

const kpiTypes: Partial<Record<ShopTarget, 'CASH' | 'CONSUME'>> = { cash: 'CASH', service: 'CONSUME' }

/**
 * Returns a shop's target for a month. If none is set, returns the sum of the employees' targets for sales or services, and 0 for numbers
 * of customers.
 */
function findShopTarget(salon: Salon, { shopId, from }: { shopId: Id; from: number }, name: ShopTarget) {
  const kpiType = kpiTypes[name]
  const staff = kpiType ? salon.staff.where(each => each.shopId === shopId) : []
  return findPhaseTarget(
    salon,
    createShopTargetKey(shopId, formatMonth(from), name),
    kpiType && addUpEmployeeTargets(salon, staff, from, kpiType),
  )
}

export const shopPhaseRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getShopTargetReport>('GET /user/{merchantId}/report/month_target', call => {
    const { salon, query } = call
    const scope = parseScope(call)
    const phases = listOf(query.tag)
    const [order] = parseChoices(query.sort, Object.keys(orders))
    const rows = listCustomerTargets(salon, scope.shopId, scope).filter(
      ({ customer }) => !phases.length || customer?.viTags?.some(code => phases.includes(code)),
    )
    if (order) rows.sort(orders[order])
    const { content: item, count } = page(rows, query)
    const { cash, consume } = addUp(salon.bills.values(), scope)
    return ok(
      {
        clkKpi: { target: findShopTarget(salon, scope, 'viClk'), actual: classifyCustomers(salon, scope.shopId, scope).viClk.length },
        serviceKpi: { target: findShopTarget(salon, scope, 'service'), actual: consume },
        cashKpi: { target: findShopTarget(salon, scope, 'cash'), actual: cash },
        item,
        itemCount: addUpTargets(item),
      },
      { count },
    )
  })

  forStaff<typeof saveCustomerTargets>('PATCH /user/{merchantId}/user_month_kpi_detail', customerTargetChange, call => {
    const { salon, body, announceChange } = call
    const line = found(getLine(salon, Number(body.id)))
    const shopId = salon.staff.get(line.userId)?.shopId
    refuseUnlessManager(call, shopId, line.year, line.month)
    const { cashKpi, serviceKpi, customerTimesKpi } = Object.fromEntries(
      Object.entries(body.kpi ?? {}).map(([name, value]) => [name, Number(value)]),
    ) as unknown as LineTargets
    if (![cashKpi, serviceKpi, customerTimesKpi].every(isWholeNumber)) throw new Refusal('INVALID_PARAMS', '请输入正确的目标')
    // This also changes the approved plan, because the plan contains the same object.
    line.kpi = { cashKpi, serviceKpi, customerTimesKpi }
    announceChange('PLAN', shopId)
    return ok(null, { message: '修改成功' })
  })

  forStaff<typeof saveShopTarget>('PATCH /user/{merchantId}/shop/user_month_kpi', shopTargetChange, call => {
    const { salon, body, announceChange } = call
    const [shopId, year, month, value] = [Number(body.shopId), Number(body.year), Number(body.month), Number(body.kpiValue)]
    const [optType] = parseChoices(body.optType, Object.keys(savedNames) as (keyof typeof savedNames)[])
    refuseUnlessManager(call, shopId, year, month)
    if (!optType || !isWholeNumber(value)) throw new Refusal('INVALID_PARAMS', '请输入正确的目标')
    storePhaseTarget(salon, createShopTargetKey(shopId, formatMonth(new Date(year, month - 1).getTime()), savedNames[optType]), value)
    announceChange('PLAN', shopId)
    return ok(null, { message: '修改成功' })
  })

  forStaff<typeof getShopCountReport>('GET /user/{merchantId}/report/month/shop', call => {
    const { salon } = call
    const scope = parseScope(call)
    const thisYear = new Date().getFullYear()
    const customers = salon.customers.where(each => each.shopId === scope.shopId && each.isInvalid === 'N')
    return ok({
      data: [
        {
          month: formatMonth(scope.from),
          ...toMonthCounts(classifyCustomers(salon, scope.shopId, scope), kind => findShopTarget(salon, scope, kind)),
        },
      ],
      otherData: [thisYear, thisYear - 1].map(year => ({
        year,
        sumKpi: customers.filter(({ createTs }) => new Date(createTs).getFullYear() <= year).length,
      })),
    })
  })

  forStaff<typeof getCountedCustomers>('GET /customer/{merchantId}/vi/customer', call => {
    const { salon, query } = call
    const scope = parseScope(call)
    const [kind] = parseChoices(query.kpiCode, customerKinds) as (CustomerKind | undefined)[]
    if (!kind) throw new Refusal('INVALID_PARAMS', '请选择顾客类型')
    const customers = classifyCustomers(salon, scope.shopId, scope)[kind].sort(
      (one, other) => (other.lastServiceTime ?? 0) - (one.lastServiceTime ?? 0),
    )
    const { content, count } = page(customers, query)
    const tags = salon.metadata.models.tag as { code: string; name: string }[]
    return ok(
      content.map(({ users, viTags = [], ...customer }) => ({
        ...customer,
        users: users.map(({ no }) => no),
        viTags: tags.filter(({ code }) => viTags.includes(code)).map(({ name }) => ({ name })),
      })),
      { count },
    )
  })
}
