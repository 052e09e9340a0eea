import { computed, shallowRef } from 'vue'
import { isSameId } from '@/core/format/values'
import { servesCustomers, worksAlone } from '@/core/metadata/roles'
import { useModels } from '@/core/metadata/use-model'
import type { ManagerRole, SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import type { OrgSelection } from '@/salon/org-selector/org-lists'
import { shopsFor } from '@/salon/shop-bar/start-selection'

export interface StatementStart {
  shopIds: Id[]
  departmentNo?: string
  /** The employee whose figures are shown if the user hasn't chosen any. */
  employee?: { userId: Id; positionNo?: ManagerRole }
  /**
   * Whether the figures of an adviser are only the adviser's own. Otherwise they include the adviser's group of beauticians, as on the
   * home page.
   */
  isOwnWork?: boolean
  startTime: EpochMs
  endTime: EpochMs
  /** The user's choice on the previous page. */
  chosen?: OrgSelection
}

/** The period, shops, department and employees of a statement, and the query for them. `start` contains their initial values. */
export function useStatementScope(start: StatementStart, rules: { maxDays: number; presetsApply?: boolean }) {
  const user = shallowRef<SignedInUser>(metadata.getMuser())
  const loadUser = async () => (user.value = (await metadata.getUser().catch(() => undefined)) ?? user.value)
  void loadUser()

  const range = useDateRange(undefined, rules)
  range.setRange(start.startTime, start.endTime)

  const models = useModels(['shop', 'department', 'position'])
  const shops = computed(() => shopsFor(models.value.shop, metadata.getShopAssigned()))
  const chosen = shallowRef(start.chosen)
  const shopIds = computed((): Id[] => {
    const wanted = chosen.value?.shop.map(Number).filter(id => id > 0) ?? start.shopIds
    return wanted.length ? wanted : shops.value.slice(0, 1).map(({ id }) => id)
  })
  const departmentNo = computed(() => (chosen.value ? chosen.value.department[0]?.no : start.departmentNo))
  const staff = computed(() => chosen.value?.user ?? [])
  /** The employees whose figures are requested. Empty for whole shops. */
  const counted = computed(() => {
    if (staff.value.length) return staff.value
    return start.employee && servesCustomers(start.employee.positionNo) ? [start.employee] : []
  })

  const query = computed(
    () =>
      shopIds.value.length > 0 && {
        startTs: range.startTime.value,
        endTs: range.endTime.value,
        shopIdList: shopIds.value.join(),
        departmentNo: departmentNo.value ?? '',
        positionUserList: counted.value.map(({ positionNo, userId }) => `${positionNo}_${userId}`).join(),
        isOwnWork: staff.value.length || start.isOwnWork ? ('Y' as const) : ('N' as const),
        type: staff.value.length || start.employee || servesCustomers(user.value.managerRole) ? ('USER' as const) : ('SHOP' as const),
      },
  )

  const label = computed(() => {
    const [first, ...others] = shopIds.value.flatMap(id => shops.value.find(shop => isSameId(shop.id, id)) ?? [])
    const department = models.value.department.find(({ no, shopId }) => no === departmentNo.value && isSameId(shopId, first?.id))
    const names = [first && first.name + (others.length ? '...等' : ''), department?.name, staff.value[0]?.name]
    return names.filter(Boolean).join('-') + (staff.value.length > 1 ? '...' : '')
  })

  return {
    range,
    shops,
    shopIds,
    departmentNo,
    staff,
    query,
    label,
    /** Whether the user can see other employees' figures. */
    canChoose: computed(() => !worksAlone(user.value)),
    choose(selection: OrgSelection) {
      chosen.value = selection
    },
    toStart: (): StatementStart => ({
      ...start,
      shopIds: shopIds.value,
      departmentNo: departmentNo.value,
      chosen: chosen.value,
      startTime: range.startTime.value,
      endTime: range.endTime.value,
    }),
  }
}
export type StatementScope = ReturnType<typeof useStatementScope>
