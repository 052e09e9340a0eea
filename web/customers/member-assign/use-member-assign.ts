import { computed } from 'vue'
import { getCustomerPollingCount, getDistributionSummary } from '@/core/calls/customers'
import { getPositionName } from '@/core/metadata/position-name'
import { isAdviser } from '@/core/metadata/roles'
import type { CustomerScope } from '@/core/records/customer-lists'
import type { PositionNo } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import type { QuickChoice } from '@/salon/customer-list/quick-choice'
import { useMemberListActions } from '@/salon/customer-list/use-member-list-actions'
import { useMemberListState } from '@/salon/customer-list/use-member-list-state'
import type { ListRequest } from '../list-request'
import { openList } from '../open-list'
import { useFigures } from '../use-figures'
import { staffFigures, type StaffFigure } from './staff-figures'

/** Here each member of staff has a figure of her own, so a choice of staff made elsewhere limits nothing. */
async function askFigures({ shopIds, departments }: CustomerScope) {
  const scope = { shopIds, departments }
  const [summary, pool] = await Promise.all([
    getDistributionSummary(scope).then(contentOf),
    getCustomerPollingCount(scope).then(contentOf),
  ])
  return { summary, pool: pool ?? 0 }
}

/** Who looks after how many customers, and how many nobody does. */
export function useMemberAssign() {
  const state = useMemberListState()
  const { answer, ...figures } = useFigures(state, askFigures)
  const { config, user, role, choice, shopId } = state

  const departmentNo = () => choice.value?.department[0]?.no
  const positionName = (positionNo: PositionNo) =>
    getPositionName(shopId.value, departmentNo(), config.value.position, positionNo)

  /** Staff chosen on another page would leave out some of those that the figure has counted. */
  const open = (request: Pick<ListRequest, 'name' | 'search'>, user: QuickChoice['user'] = []) =>
    openList({ ...choice.value!, user }, request)

  return {
    state,
    actions: useMemberListActions(state),
    ...figures,
    positionName,
    /** Those of nobody at all, without an adviser, without a beautician. Whoever has only her own customers sees none of the last. */
    heads: computed(() => {
      const { summary, pool = 0 } = answer.value ?? {}
      return [
        { name: '公海客', count: pool, search: { internationalCustomer: 'Y' } },
        { name: `未分配${positionName('FIRST')}`, count: isAdviser(role.value) ? 0 : (summary?.noUserCount ?? 0), search: { unabsorbedAdviser: 'Y' } },
        { name: `未分配${positionName('SECOND')}`, count: summary?.noSubOrThdUserCount ?? 0, search: { unabsorbedUser: 'Y' } },
      ] satisfies (ListRequest & { count: number })[]
    }),
    rows: computed(() => staffFigures(answer.value?.summary?.detail ?? [], {
      staff: config.value.user ?? [], me: user.value, shopId: shopId.value, departmentNo: departmentNo(),
    })),
    open,
    openStaff: ({ staff: { id, no, name }, positionNo }: StaffFigure) => open({}, [{ id, no, name, positionNo }]),
  }
}
