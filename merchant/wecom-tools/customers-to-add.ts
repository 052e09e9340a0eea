import type { getCustomersToAdd, getCustomersToAddCounts, reportCopiedMobiles } from '@/core/calls/wecom'
import { copiedMobiles, type CustomerToAdd } from '@/core/records/wecom'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import type { DemoStep } from '../demo/step'
import { ok, page } from '../replies'
import { perSalon } from '../salon/salon'
import { createStaffFinder } from '../salon/staff'
import { firstId, Table } from '../salon/table'
import { seesCustomer } from '../sign-in/roles'

interface StoredCustomerToAdd {
  id: Id
  taskId: Id
  /** Id of the employee who should add the customer as a contact. */
  userId: Id
  customerId: Id
  status: CustomerToAdd['status']
}

const customersToAddOf = perSalon(({ id }) => new Table<StoredCustomerToAdd>(firstId(id)))

/** Adds a task: each employee should add up to 34 customers as contacts in WeCom. Some of them have already been added. */
export const addDemoTask: DemoStep = salon => {
  const byNo = createStaffFinder(salon.staff)
  const known = new Set(salon.contacts.toJSON().map(({ qyrCustomerId }) => qyrCustomerId))
  const counts = new Map<Id, number>()
  for (const { id: customerId, shopId, users, isInvalid } of salon.customers.values()) {
    if (known.has(customerId) || isInvalid === 'Y') continue
    for (const { no } of users) {
      const employee = byNo(shopId, no)
      const count = counts.get(employee?.id ?? 0) ?? 0
      if (!employee || count === 34) continue
      counts.set(employee.id, count + 1)
      const status = count % 5 === 3 ? 'NORMAL' : count % 8 === 5 ? 'ADDED_WAITTING_PASS' : 'DISTRIBUTED_WAITTING_ADD'
      customersToAddOf(salon).add({ taskId: 1, userId: employee.id, customerId, status })
    }
  }
}

const states = new Map<string, CustomerToAdd['status']>([
  ['QUERY_WAITTING_ADD', 'DISTRIBUTED_WAITTING_ADD'],
  ['QUERY_WAITTING_PASS', 'ADDED_WAITTING_PASS'],
  ['QUERY_ADDED', 'NORMAL'],
])

/**
 * Returns the customers of a task whom the user should add as contacts in WeCom. Customers who are linked to a contact of the user count as
 * added.
 */
function findOwnCustomersToAdd({ salon, me, role }: Pick<StaffCall, 'salon' | 'me' | 'role'>, taskId: unknown): StoredCustomerToAdd[] {
  const linked = new Set(salon.contacts.where(({ qyrUserId }) => qyrUserId === me.id).map(({ qyrCustomerId }) => qyrCustomerId))
  return customersToAddOf(salon)
    .where(each => each.taskId === Number(taskId) && each.userId === me.id && seesCustomer(me, role, salon.customers.get(each.customerId)!))
    .map(each => (linked.has(each.customerId) ? { ...each, status: 'NORMAL' } : each))
}

export const customerToAddRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getCustomersToAdd | typeof getCustomersToAddCounts>('GET /wecom/{merchantId}/batch_add_customer_task_detail', call => {
    const { salon, query } = call
    const own = findOwnCustomersToAdd(call, query.taskId)
    const type = query.type as string
    if (type === 'COUNT_TOTAL') {
      const count = (status: CustomerToAdd['status']) => own.filter(each => each.status === status).length
      return ok({
        distributedWaittingAddSize: count('DISTRIBUTED_WAITTING_ADD'),
        addedWaittingPassSize: count('ADDED_WAITTING_PASS'),
        normalSize: count('NORMAL'),
        totalDistributedSize: own.length,
      })
    }
    const { content, count } = page(
      own.filter(({ status }) => type === 'QUERY_ALL' || status === states.get(type)),
      query,
    )
    const byNo = createStaffFinder(salon.staff)
    return ok(
      content.map(({ id, status, customerId }): CustomerToAdd => {
        const customer = salon.customers.get(customerId)!
        const users = customer.users
          .map(({ no }) => byNo(customer.shopId, no)?.name)
          .filter(Boolean)
          .join('、')
        return { id, status, customerId, customer, mobile: customer.mobile, users }
      }),
      { count },
    )
  })

  forStaff<typeof reportCopiedMobiles>('PUT /wecom/{merchantId}/batch_add_customer_task_detail', copiedMobiles, ({ salon, me, body }) => {
    for (const id of body.detailIdList ?? []) {
      const customer = customersToAddOf(salon).get(Number(id))
      if (customer?.userId === me.id && customer.status === 'DISTRIBUTED_WAITTING_ADD') customer.status = 'ADDED_WAITTING_PASS'
    }
    return ok()
  })
}
