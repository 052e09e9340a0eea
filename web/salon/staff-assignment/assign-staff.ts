import { updateCustomer } from '@/core/calls/customers'
import { isSameJson } from '@/core/json'
import { trackChoices } from '@/core/merge-changes'
import type { Models } from '@/core/metadata/models'
import type { Customer } from '@/core/records/customer'
import type { AssignedStaff, PositionNo } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
import { wait } from '@/runtime/wait'
import { loadCustomers } from '../load-customers'
import {
  listAssignableStaff,
  isOfferedIn,
  isSame,
  listRemovableStaff,
  type StaffChange,
  type StaffChoice,
  type StaffGroup,
} from './staff-groups'

const keyOf = ({ positionNo, no }: AssignedStaff) => `${positionNo}-${no}`
const includes = (staff: readonly AssignedStaff[], user: AssignedStaff) => staff.some(each => isSame(each, user))
const hasSameStaff = (one: readonly AssignedStaff[], other: readonly AssignedStaff[]) =>
  one.length === other.length && one.every(user => includes(other, user))
const inPosition = (staff: readonly AssignedStaff[], no: PositionNo) => staff.filter(({ positionNo }) => positionNo === no)

/**
 * Returns a function that applies the user's choice in the sheet to a customer's current employees, and returns the customer's new
 * employees. It only adds or removes employees whom the user has changed, so colleagues' changes stay. Use the same function for all
 * attempts to save: it also reverses changes of earlier attempts that the user has undone since, because the server may have stored them
 * although the response was lost.
 *
 * `before` contains the customer's employees whom the user could remove when the sheet was opened. `ticked` contains those who were chosen
 * in the sheet from the start, because all selected customers have them. `groups` contains the employees whom the sheet offers. Employees
 * in `before` whom the sheet doesn't offer, such as those who have left the shop, are removed by the first change in their position.
 */
export function createStaffMerger(before: readonly AssignedStaff[], ticked: readonly AssignedStaff[], groups: readonly StaffGroup[]) {
  const findTouched = trackChoices(before.map(keyOf))

  /** Returns the employees whom the customer should have in a position. Keeps those whom only some of the selected customers have. */
  function listWanted({ users, cleared }: StaffChoice, positionNo: PositionNo) {
    if (cleared.includes(positionNo)) return []
    const [own, chosen] = [inPosition(before, positionNo), inPosition(users, positionNo)]
    if (hasSameStaff(chosen, inPosition(ticked, positionNo))) return own
    return [...own.filter(user => isOfferedIn(groups, user) && !includes(ticked, user) && !includes(chosen, user)), ...chosen]
  }

  return (choice: StaffChoice, current: readonly AssignedStaff[]) => {
    const wanted = [...listWanted(choice, 'FIRST'), ...listWanted(choice, 'SECOND')]
    const touched = findTouched(wanted.map(keyOf))
    const kept = current.filter(user => !touched.has(keyOf(user)) || includes(wanted, user))
    return [...kept, ...wanted.filter(user => touched.has(keyOf(user)) && !includes(kept, user))]
  }
}

/** Returns the fields of the request that replaces a customer's employees by `next`: all of `next`, not only the new ones. */
function toChange(current: readonly AssignedStaff[], next: readonly AssignedStaff[]): StaffChange {
  /** Returns "Y" if the change removes the last employee in a position, which the server has to be told. */
  const flag = (positionNo: PositionNo) => (inPosition(current, positionNo).length && !inPosition(next, positionNo).length ? 'Y' : 'N')
  const users = next.map(({ positionNo, no }) => ({ positionNo, no }))
  return { ...(users.length && { users }), isClearAdviser: flag('FIRST'), isClearUser: flag('SECOND') }
}

/** Milliseconds to wait before repeating a request that the server has refused because it is still working on the previous request. */
const retryInterval = 500
const mostRetries = 60

/**
 * Prepares the sheet `staff-assignment` for one or several customers of a shop, without sending anything. Returns the employees to choose
 * from (`groups`) and those who are already chosen (`ticked`), because all these customers have them and the user may remove them.
 * `withOthers` lists the positions in which a customer has other employees, who stay unless the position is cleared, and `withFixed` those in
 * which a customer has employees whom the user can't remove. `isChanged` returns whether a choice has to be saved, and `assign` saves it.
 * Without `departmentNo`, the sheet offers the positions of the shop's first department.
 */
export function prepareAssignment(
  customers: readonly Pick<Customer, 'id' | 'users'>[],
  models: Models<'position' | 'department' | 'user'>,
  shopId: Id,
  departmentNo?: string,
) {
  const me = metadata.getMuser()
  const groups = listAssignableStaff(models, shopId, me, departmentNo)
  const removable = customers.map(({ users }) => listRemovableStaff(users ?? [], models.user ?? [], shopId, me))
  const ticked = (removable[0] ?? []).filter(user => isOfferedIn(groups, user) && removable.every(staff => includes(staff, user)))
  const mergers = new Map(customers.map(({ id }, at) => [id, createStaffMerger(removable[at]!, ticked, groups)]))
  /** Whether a customer's employee stays whatever the user chooses in the sheet. */
  const isKept = (user: AssignedStaff, at: number) =>
    !includes(ticked, user) && (isOfferedIn(groups, user) || !includes(removable[at]!, user))
  const others = customers.flatMap(({ users }, at) => (users ?? []).filter(user => isKept(user, at)))
  const fixed = customers.flatMap(({ users }, at) => (users ?? []).filter(user => !includes(removable[at]!, user)))
  let isSent = false

  /**
   * Whether there is something to save. Always `true` after the first attempt to save, because the response to that attempt may have been
   * lost.
   */
  const isChanged = ({ users, cleared }: StaffChoice) => isSent || cleared.length > 0 || !hasSameStaff(users, ticked)

  /**
   * Assigns the chosen employees to all selected customers. If several requests are necessary, waits while the server is still working on
   * the previous request. Stops when the server refuses a request, and rejects if there is no response. Some customers may then already be
   * changed; calling `assign` again changes only the others.
   */
  async function assign(choice: StaffChoice): Promise<Reply> {
    isSent = true
    const requests: { change: StaffChange; customerIds: Id[] }[] = []
    for (const { id, users } of await loadCustomers([...mergers.keys()])) {
      const [current, next] = [users ?? [], mergers.get(id)!(choice, users ?? [])]
      if (hasSameStaff(current, next)) continue
      const change = toChange(current, next)
      const same = requests.find(each => isSameJson(each.change, change))
      if (same) same.customerIds.push(id)
      else requests.push({ change, customerIds: [id] })
    }
    let reply: Reply = { code: 'SUCCESS', content: null }
    for (const [at, { change, customerIds }] of requests.entries()) {
      const send = () => updateCustomer({ ...change, shopId, customerIds, detailUp: 'Y' })
      reply = await send()
      for (let retries = 0; at > 0 && reply.code === 'DISTRIBUTION_TASK_INPROGRESS' && retries < mostRetries; retries++) {
        await wait(retryInterval)
        reply = await send()
      }
      if (reply.code !== 'SUCCESS') break
    }
    return reply
  }

  const positionsOf = (staff: readonly AssignedStaff[]) => staff.map(({ positionNo }) => positionNo)
  return { groups, ticked, withOthers: positionsOf(others), withFixed: positionsOf(fixed), isChanged, assign }
}

export type Assignment = ReturnType<typeof prepareAssignment>
