import { computed, nextTick, onMounted, ref, shallowRef, toRaw, watch } from 'vue'
import { isSameId } from '@/core/format/values'
import { getPositionName } from '@/core/metadata/position-name'
import { isAdviser, isBeautician, isHeadOffice, isShopOwner, leadsShops } from '@/core/metadata/roles'
import type { Department } from '@/core/records/shop'
import type { ManagerRole, Position, PositionNo, SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import type { ListChoice } from '@/kit/alphabetical-list/use-list-choice'
import { buildEmployeeGroups, employeeKey, toSelectedEmployee, type Employee, type EmployeeGroup } from './offered-employees'
import {
  departmentsOf,
  myFriends,
  nameOf,
  type ChosenStaff,
  type OrgDefaults,
  type OrgLists,
  type OrgSelection,
  type SelectedEmployee,
} from './org-lists'

export interface OrgOptions {
  data: OrgLists
  defaultData?: OrgDefaults
  /** Whether several shops can be chosen. */
  shopCheckMore: boolean
  deptCheckMore: boolean
  empCheckMore: boolean
  /** Whether a tap on the chosen department removes the choice. */
  canCancel: boolean
  empCanCancel: boolean
  /** Whether the first department of a shop is selected automatically. */
  deptNeed: boolean
  nodeKey: string
  /** If set, this role counts instead of the user's own role. */
  asRole: ManagerRole | ''
  /** Whether departments and employees are hidden if several shops are chosen. */
  justShop: boolean
  noEmp: boolean
  onlyEmp: boolean
  showMyFriend: boolean
  justFirst: boolean
  justSecond: boolean
}

const idOf = (shop: Id | string | { id: Id | string }) => (typeof shop === 'object' ? shop.id : shop)

export function useOrgSelector(options: Readonly<OrgOptions>) {
  const user = shallowRef<SignedInUser & { groupNo?: string }>()
  const positions = shallowRef<Position[]>([])
  /** The role that determines what is offered. Until the user has loaded, it is that of head office. */
  const role = computed(() => options.asRole || (user.value ? (user.value.managerRole ?? '') : 'MERCHANT'))

  async function loadUserAndPositions() {
    const known = await metadata.getUser()
    positions.value = (await metadata.get(['position'])).position ?? []
    user.value = known
  }
  const refresh = () => void loadUserAndPositions().catch(() => undefined)

  // The lists can have thousands of entries, and some pages pass them in a new object with every render. Their raw values are
  // compared, so that unchanged lists aren't processed again.
  const listOf = <Name extends keyof OrgLists>(name: Name) => computed(() => toRaw(options.data[name]))
  const [shopList, departmentList, userList, helpUserList] = [
    listOf('shop'),
    listOf('department'),
    listOf('user'),
    listOf('helpUser'),
  ] as const
  const lists = computed((): OrgLists => ({
    shop: shopList.value,
    department: departmentList.value,
    user: userList.value,
    helpUser: helpUserList.value,
    position: positions.value,
  }))

  const shops = ref<(Id | string)[]>([])
  const departmentNos = ref<string[]>([])
  const employeeKeys = shallowRef<ReadonlySet<string>>(new Set())

  const isForOneShop = computed(() => options.justShop && shops.value.length > 1)
  const departments = computed(() => departmentsOf(shops.value, departmentList.value))
  const groups = computed((): EmployeeGroup[] => {
    if (options.noEmp || isForOneShop.value || !userList.value) return []
    const narrowed = options.deptCheckMore ? [] : departmentNos.value
    return buildEmployeeGroups({
      lists: lists.value,
      shops: shops.value,
      departments: narrowed,
      role: role.value,
      me: user.value ?? {},
      withHelpers: options.shopCheckMore && leadsShops(role.value),
      positionName: (positionNo: PositionNo, [shop, other]) =>
        getPositionName(other ? 0 : Number(shop ?? 0), narrowed[0], positions.value, positionNo),
    }).filter(({ positionNo }) => (!options.justFirst || isAdviser(positionNo)) && (!options.justSecond || isBeautician(positionNo)))
  })

  const shopLabel = computed(() => {
    if (options.showMyFriend && !shops.value.length) return myFriends.name
    const nameOfShop = (id: Id | string) =>
      isSameId(id, myFriends.id) ? myFriends.name : (shopList.value?.find(shop => isSameId(shop.id, id))?.name ?? '')
    return shops.value.map(nameOfShop).join('、')
  })

  const isManager = computed(() => leadsShops(role.value))
  const shows = computed(() => ({
    shops: !options.onlyEmp && (isHeadOffice(role.value) || (isShopOwner(role.value) && options.showMyFriend)),
    departments: !options.onlyEmp && isManager.value && !isForOneShop.value && departments.value.length > 0,
    employees: groups.value.length > 0,
  }))

  const defaultEmployeeKeys = () =>
    new Set(
      options.defaultData?.user?.map(({ id, userId, positionNo, levels }) =>
        employeeKey(positionNo ?? levels?.[0]?.positionNo, id ?? userId),
      ),
    )

  function selectFirstDepartment([first]: Department[]) {
    const isMissing = options.deptNeed && !options.shopCheckMore && !departmentNos.value.length
    if (first && isMissing) departmentNos.value = [first.no]
  }
  // Runs at once, because choosing a shop can confirm the selection.
  watch(departments, selectFirstDepartment, { flush: 'sync' })

  const scopeKey = () => JSON.stringify([shops.value.map(String), departmentNos.value])
  let initialScope = ''

  function applyDefaults() {
    const { shop, department } = options.defaultData ?? {}
    const wanted = (shop ?? []).map(idOf).filter(id => id !== '')
    departmentNos.value = (department ?? []).map(({ no }) => String(no)).slice(0, options.deptCheckMore ? undefined : 1)
    shops.value = options.shopCheckMore ? wanted : wanted.slice(0, 1).map(String)
    employeeKeys.value = defaultEmployeeKeys()
    initialScope = scopeKey()
  }
  // Applies the initial choice after a tick, because the shop picker first emits an empty choice, which would replace it.
  onMounted(() => nextTick(applyDefaults))
  watch(() => JSON.stringify(options.defaultData), applyDefaults)

  const resetEmployees = () => (employeeKeys.value = options.empCheckMore ? defaultEmployeeKeys() : new Set())

  function chooseShops(choice: ListChoice) {
    const now = [choice].flat().filter(id => id !== '') as (Id | string)[]
    if (now.join() === shops.value.join()) return
    departmentNos.value = []
    shops.value = options.shopCheckMore ? now : now.map(String)
    resetEmployees()
  }

  /**
   * Chooses or deselects a department. Also resets the chosen employees, unless several departments can be chosen or one employee always
   * has to be chosen.
   */
  function toggleDepartment(no: string) {
    const isChosen = departmentNos.value.includes(no)
    if (options.deptCheckMore) {
      departmentNos.value = isChosen ? departmentNos.value.filter(each => each !== no) : [...departmentNos.value, no]
      return
    }
    if (isChosen && !options.canCancel) return
    departmentNos.value = isChosen ? [] : [no]
    if (options.empCheckMore || options.empCanCancel) resetEmployees()
  }

  function toggleEmployee({ key }: Employee) {
    const isChosen = employeeKeys.value.has(key)
    const now = new Set(options.empCheckMore ? employeeKeys.value : [])
    if (isChosen && (options.empCheckMore || options.empCanCancel)) now.delete(key)
    else now.add(key)
    employeeKeys.value = now
  }

  /** Chooses (`ticked`) or deselects all employees of a position. Doesn't change whether they are chosen in their other positions. */
  function toggleGroup({ user: employees }: EmployeeGroup, ticked: boolean) {
    const now = new Set(employeeKeys.value)
    for (const { key } of employees) {
      if (ticked) now.add(key)
      else now.delete(key)
    }
    employeeKeys.value = now
  }

  const fromInitial = ({ id, userId = id, levels, positionNo = levels?.[0]?.positionNo, ...staff }: ChosenStaff) =>
    ({ ...staff, ...(id !== undefined && { id }), userId, positionNo }) as SelectedEmployee

  /**
   * Returns the chosen employees. While the list of employees is still loading, returns the initial ones, unless other shops or departments
   * have been chosen.
   */
  function getEmployees() {
    const isLoading = !options.noEmp && userList.value?.length === 0
    if (isLoading && scopeKey() === initialScope) return (options.defaultData?.user ?? []).map(fromInitial)
    const offered = groups.value.flatMap(group => group.user).filter(({ key }) => employeeKeys.value.has(key))
    const chosen = new Map(offered.map(employee => [employee.key, employee]))
    return [...chosen.values()].map(employee => toSelectedEmployee(employee, lists.value, options.nodeKey))
  }

  /**
   * Returns the chosen shops, departments and employees. If only one shop can be chosen, `shop` is a list with its id as a text, or `['']`
   * if none is chosen.
   */
  function getSelection(): OrgSelection {
    return {
      shop: options.shopCheckMore ? [...shops.value] : [shops.value[0] ?? ''],
      department: departments.value
        .filter(({ no }) => departmentNos.value.includes(no))
        .map(({ no }) => ({ no, name: nameOf(departmentList.value, no) })),
      user: getEmployees(),
    }
  }

  refresh()
  return {
    init: loadUserAndPositions,
    refresh,
    shops,
    shopLabel,
    shows,
    departments,
    departmentNos,
    groups,
    employeeKeys,
    applyDefaults,
    chooseShops,
    toggleDepartment,
    toggleEmployee,
    toggleGroup,
    getSelection,
  }
}

export type OrgSelectorState = ReturnType<typeof useOrgSelector>
