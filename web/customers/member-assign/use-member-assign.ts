import { computed } from 'vue'
import { getCustomerPollingCount, getDistributionSummary } from '@/core/calls/customers'
import { getPositionName } from '@/core/metadata/position-name'
import { isBeautician, leadsShops } from '@/core/metadata/roles'
import type { CustomerScope } from '@/core/records/customer-lists'
import type { PositionNo } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import type { QuickChoice } from '../quick-choice'
import { useMemberListActions } from '../use-member-list-actions'
import { useMemberListState } from '../use-member-list-state'
import type { ListRequest } from '../list-request'
import { openList } from '../open-list'
import { useFigures } from '../use-figures'
import { staffFigures, type StaffFigure } from './staff-figures'

/**
 * Loads the numbers of assigned and unassigned customers, regardless of the employees that are chosen on the other customer pages. `pool`
 * is the number of customers without any employee.
 */
async function loadFigures({ shopIds, departments }: CustomerScope) {
  const scope = { shopIds, departments }
  const [summary, pool] = await Promise.all([
    getDistributionSummary({ ...scope, pageNum: 1, pageSize: 20 }).then(contentOf),
    getCustomerPollingCount(scope).then(contentOf),
  ])
  return { summary, pool }
}

/** Loads how many customers are assigned to each employee, and how many have no employee. */
export function useMemberAssign() {
  const state = useMemberListState()
  const { answer, ...figures } = useFigures(state, loadFigures, { of: 'customer' })
  const { config, user, role, choice, shopId } = state

  const departmentNo = () => choice.value?.department[0]?.no
  const positionName = (positionNo: PositionNo) => getPositionName(shopId.value, departmentNo(), config.value.position, positionNo)

  const open = (request: Pick<ListRequest, 'name' | 'search'>, user: QuickChoice['user'] = []) =>
    openList({ ...choice.value!, user }, request)

  return {
    state,
    actions: useMemberListActions(state),
    ...figures,
    positionName,
    /**
     * Numbers of customers without any employee, without an adviser, and without a beautician. The number without an adviser is 0 for users
     * who don't lead shops, and the number without a beautician is 0 for beauticians.
     */
    heads: computed(() => {
      const { summary, pool } = answer.value ?? {}
      /**
       * Returns 0 for a missing count, because the server can leave out counts that are 0. Returns `undefined` until the response has
       * arrived.
       */
      const loaded = (count?: number | null) => answer.value && (count ?? 0)
      return [
        { name: '公海客', count: loaded(pool), search: { internationalCustomer: 'Y' } },
        {
          name: `未分配${positionName('FIRST')}`,
          count: leadsShops(role.value) ? loaded(summary?.noUserCount) : 0,
          search: { unabsorbedAdviser: 'Y' },
        },
        {
          name: `未分配${positionName('SECOND')}`,
          count: isBeautician(role.value) ? 0 : loaded(summary?.noSubOrThdUserCount),
          search: { unabsorbedUser: 'Y' },
        },
      ] satisfies (ListRequest & { count?: number })[]
    }),
    rows: computed(() =>
      shopId.value
        ? staffFigures(answer.value?.summary?.detail ?? [], {
            staff: config.value.user ?? [],
            me: user.value,
            shopId: shopId.value,
            departmentNo: departmentNo(),
          })
        : [],
    ),
    open,
    openStaff: ({ staff: { id, no, name }, positionNo }: StaffFigure) => open({}, [{ id, no, name, positionNo }]),
  }
}
