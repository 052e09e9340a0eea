import { computed, ref, shallowRef, type Ref } from 'vue'
import { can, type Permission } from '@/core/metadata/permissions'
import { isAdviser, leadsShops, overseesStaff } from '@/core/metadata/roles'
import type { FreePage } from '@/core/router/pages'
import type { Customer } from '@/core/records/customer'
import type { AssignedStaff, ManagerRole } from '@/core/records/staff'
import { router } from '@/core/services'
import { useChosenCustomers } from './chosen-customers'
import type { MemberListState } from './use-member-list-state'

interface Offer {
  text: string
  permission?: Permission
  isFor?: (role: ManagerRole | '') => boolean
  /** The page that it opens. */
  opens?: FreePage
  /** Message if no customer is selected. */
  needs?: string
}

/** Entries of the "…" menu on customer pages. */
const offers = {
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
} satisfies Record<string, Offer>

export type ListAction = keyof typeof offers
/** An operation on several customers. */
export type BatchAction = 'todo' | 'invalid' | 'staff' | 'tags' | 'classes' | 'grade'

const offerOf = (action: ListAction): Offer => offers[action]
const isBatch = (action: ListAction): action is BatchAction => !!offerOf(action).needs

/** Returns the items that all customers have in common. */
function shared<Item>(customers: readonly Customer[], itemsOf: (customer: Customer) => readonly Item[]) {
  const [first = [], ...others] = customers.map(itemsOf)
  const texts = others.map(items => items.map(item => JSON.stringify(item)))
  return first.filter(item => texts.every(items => items.includes(JSON.stringify(item))))
}

const tagsOf = ({ tags }: Customer) => (tags ?? []).map(({ code }) => code)
const classesOf = ({ classifyCode, classifySubCode, classifyThdCode }: Customer) =>
  [classifyCode, classifySubCode, classifyThdCode].flatMap(code => code || [])

function staffOf({ distributionUserNo, distributionSubUserNo, distributionThdUserNo }: Customer): AssignedStaff[] {
  const named = [['FIRST', distributionUserNo], ['SECOND', distributionSubUserNo], ['SECOND', distributionThdUserNo]] as const
  return named.flatMap(([positionNo, no]) => (no ? { positionNo, no } : []))
}

/**
 * The "…" menu of a customer page, the selection of customers for a batch operation, and what the selected customers have
 * in common. `total` returns the number of customers in the list.
 */
export function useMemberListActions(state: MemberListState, rows: Ref<Customer[]> = shallowRef([]), total = () => rows.value.length) {
  /** The operation that customers are being selected for. */
  const picking = ref<BatchAction>()
  const choice = useChosenCustomers(total)
  const ticked = computed(() => rows.value.filter(({ id }) => choice.isChosen(id)))

  const hasGrades = () => state.config.value.customerGlobalConfig?.[0]?.customerGrade?.isEnable === 'Y'

  function isOffered(action: ListAction) {
    const { permission, isFor } = offerOf(action)
    return (!permission || can(permission))
      && (isFor?.(state.role.value) ?? true)
      && (action !== 'grade' || hasGrades())
  }

  /** Returns those of the actions that the user can use. */
  const offer = (actions: readonly ListAction[]) =>
    actions.filter(isOffered).map(key => ({ key, text: offerOf(key).text }))

  /** Opens the action's page, or starts selecting customers for it. */
  function take(action: ListAction) {
    const { opens } = offerOf(action)
    if (opens) void router.push({ name: opens })
    else if (isBatch(action)) picking.value = action
  }

  function stop() {
    picking.value = undefined
    choice.clear()
  }

  return {
    offer,
    take,
    picking,
    /** Name of the operation, and the message if no customer is selected. */
    purpose: computed(() => picking.value && offerOf(picking.value)),
    stop,
    ...choice,
    ticked,
    /** Initial selections of the pickers. */
    sharedTags: computed(() => shared(ticked.value, tagsOf)),
    sharedClasses: computed(() => shared(ticked.value, classesOf)),
    sharedStaff: computed(() => shared(ticked.value, staffOf)),
  }
}

export type MemberListActions = ReturnType<typeof useMemberListActions>
