import { computed, ref, shallowRef, type Ref } from 'vue'
import { can, type Permission } from '@/core/metadata/permissions'
import { isAdviser, leadsShops, overseesStaff } from '@/core/metadata/roles'
import type { FreePage } from '@/core/router/pages'
import type { Customer } from '@/core/records/customer'
import type { ManagerRole } from '@/core/records/staff'
import { router } from '@/core/services'
import { listClasses } from '@/salon/customer-classes/class-change'
import { useChosenCustomers } from '@/salon/customer-selection/chosen-customers'
import type { MemberListState } from './use-member-list-state'

interface MenuEntry {
  text: string
  permission?: Permission
  isFor?: (role: ManagerRole | '') => boolean
  opens?: FreePage
  /** The message if no customer is selected. Only operations on several customers have it. */
  needs?: string
}

const menuEntries = {
  todo: { text: '新增待办事项', needs: '请选择要新增待办事项的顾客！' },
  audit: { text: '工作审计', isFor: overseesStaff, opens: 'auditTodo' },
  invalid: { text: '设为无效客', permission: 'setCustomersInvalid', isFor: role => !isAdviser(role), needs: '请选择要设为无效客的顾客！' },
  staff: { text: '顾客分配', permission: 'assignCustomersToStaff', isFor: overseesStaff, needs: '请选择要分配的顾客！' },
  tags: { text: '设置标签', permission: 'setCustomerTags', needs: '请选择要设置标签的顾客！' },
  classes: { text: '设置会员分类', permission: 'setCustomerClasses', needs: '请选择要设置会员分类的顾客！' },
  grade: { text: '设置会员等级', permission: 'setCustomerGrades', needs: '请选择要设置会员等级的顾客！' },
  add: { text: '新增顾客' },
  invitation: { text: '邀客管理', opens: 'invitation' },
  comments: { text: '顾客服务评价', isFor: leadsShops, opens: 'memberComment' },
  contact: { text: '联系客服' },
} satisfies Record<string, MenuEntry>

export type ListAction = keyof typeof menuEntries
export type BatchAction = 'todo' | 'invalid' | 'staff' | 'tags' | 'classes' | 'grade'

const getEntry = (action: ListAction): MenuEntry => menuEntries[action]
/** Whether the user has to select customers for an action. */
const isBatch = (action: ListAction): action is BatchAction => !!getEntry(action).needs

/** Returns the items, such as tags, that all customers have in common. Items are the same if their JSON is. */
function findCommonItems<Item>(customers: readonly Customer[], itemsOf: (customer: Customer) => readonly Item[]) {
  const [first = [], ...others] = customers.map(itemsOf)
  const texts = others.map(items => items.map(item => JSON.stringify(item)))
  return first.filter(item => texts.every(items => items.includes(JSON.stringify(item))))
}

const tagsOf = ({ tags }: Customer) => (tags ?? []).map(({ code }) => code)

/**
 * The "…" menu of a customer page, the selection of customers for a batch operation, and what the selected customers have
 * in common. `total` returns the number of customers in the list.
 */
export function useMemberListActions(state: MemberListState, rows: Ref<Customer[]> = shallowRef([]), total = () => rows.value.length) {
  /** The operation for which the user is selecting customers. */
  const batchAction = ref<BatchAction>()
  const choice = useChosenCustomers(total)
  const selectedCustomers = computed(() => rows.value.filter(({ id }) => choice.isSelected(id)))

  /** Whether the merchant has customer grades. */
  const hasGrades = () => state.config.value.customerGlobalConfig?.[0]?.customerGrade?.isEnable === 'Y'

  /** Whether the user may use an action, and the merchant has what it needs. */
  function isOffered(action: ListAction) {
    const { permission, isFor } = getEntry(action)
    return (!permission || can(permission)) && (isFor?.(state.role.value) ?? true) && (action !== 'grade' || hasGrades())
  }

  /** Returns the menu entries for those of the actions that the user may use. */
  const listEntries = (actions: readonly ListAction[]) => actions.filter(isOffered).map(key => ({ key, text: getEntry(key).text }))

  /**
   * Opens the action's page or, for a batch operation, lets the user select customers. "add" and "contact" have no effect here; the page
   * handles them.
   */
  function startAction(action: ListAction) {
    const { opens } = getEntry(action)
    if (opens) void router.push({ name: opens })
    else if (isBatch(action)) batchAction.value = action
  }

  /** Ends the batch operation, and deselects all customers. */
  function stopSelection() {
    batchAction.value = undefined
    choice.clear()
  }

  return {
    listEntries,
    startAction,
    batchAction,
    purpose: computed(() => batchAction.value && getEntry(batchAction.value)),
    stopSelection,
    ...choice,
    selectedCustomers,
    /** Tags and classes that all selected customers have. They are the initial choice of the pickers. */
    sharedTags: computed(() => findCommonItems(selectedCustomers.value, tagsOf)),
    sharedClasses: computed(() => findCommonItems(selectedCustomers.value, listClasses)),
  }
}

export type MemberListActions = ReturnType<typeof useMemberListActions>
