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
  /** The page behind it. */
  opens?: FreePage
  /** What it says when no customer is ticked. */
  needs?: string
}

/** What pages with customers offer under "…", and to whom. */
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
} satisfies Record<string, Offer>

export type ListAction = keyof typeof offers
/** What is done with the customers that have been ticked for it. */
export type BatchAction = 'todo' | 'invalid' | 'staff' | 'tags' | 'classes' | 'grade'

const offerOf = (action: ListAction): Offer => offers[action]
const isBatch = (action: ListAction): action is BatchAction => !!offerOf(action).needs

/** What all the customers have. */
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
 * What may be done with listed customers: the entries of a page's "…" sheet, the mode in which customers are ticked for
 * one of them, and what those ticked have in common. `total` tells how many the whole search finds.
 */
export function useMemberListActions(state: MemberListState, rows: Ref<Customer[]> = shallowRef([]), total = () => rows.value.length) {
  /** What customers are being ticked for. */
  const picking = ref<BatchAction>()
  const choice = useChosenCustomers(total)
  const ticked = computed(() => rows.value.filter(({ id }) => choice.isChosen(id)))

  const hasGrades = () => state.config.value.customerGlobalConfig?.[0]?.customerGrade?.isEnable === 'Y'

  function isOffered(action: ListAction) {
    const { permission, isFor, opens } = offerOf(action)
    return (!permission || can(permission))
      && (isFor?.(state.role.value) ?? true)
      && (!opens || router.hasPage(opens))
      && (action !== 'grade' || hasGrades())
  }

  /** Of what a page could offer, the entries for her, in the same order. */
  const offer = (actions: readonly ListAction[]) =>
    actions.filter(isOffered).map(key => ({ key, text: offerOf(key).text }))

  /** Opens the page behind an entry, or begins to tick customers for it. */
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
    /** The name of that, and what to say while nobody is ticked. */
    purpose: computed(() => picking.value && offerOf(picking.value)),
    stop,
    ...choice,
    ticked,
    /** Where the pickers begin. */
    sharedTags: computed(() => shared(ticked.value, tagsOf)),
    sharedClasses: computed(() => shared(ticked.value, classesOf)),
    sharedStaff: computed(() => shared(ticked.value, staffOf)),
  }
}

export type MemberListActions = ReturnType<typeof useMemberListActions>
