import { computed, shallowRef, watch } from 'vue'
import type { ActionType, CustomerClass, MetadataModel, Models } from '@/core/metadata/models'
import { metadata } from '@/core/services'
import type { Id, SignedInUser } from '@/core/wire'
import { departmentsOf } from '../org-selector/org-lists'
import { ownScheme, readScheme } from '../member-state/read-scheme'
import { keepQuickChoice, readQuickChoice, type QuickChoice } from './quick-choice'
import { classTree, tagTree, type Coded } from './trees'

const models = [
  'tag', 'shop', 'user', 'department', 'position', 'classify', 'classifyType', 'tagType', 'actionType', 'source',
  'customerRemark', 'merchantConfig', 'customerGradeConfig', 'customerGlobalConfig',
] as const satisfies MetadataModel[]

/** What the chosen shop and department use of the merchant's classes, tags and kinds of to-dos. */
export interface CustomerScheme {
  classifyType: Coded[]
  tagType: Coded[]
  actionType: ActionType[]
  /** All there are: what a customer bears may come from another shop. */
  classify: CustomerClass[]
  tag: Coded[]
}

/**
 * What every page that lists customers knows beside its rows: the merchant's configuration, who is signed in, whose
 * customers she looks at, and which classes and tags are used there.
 */
export function useMemberListState() {
  const config = shallowRef<Models<(typeof models)[number]>>({})
  const user = shallowRef<SignedInUser>({})
  const choice = shallowRef<QuickChoice>()
  const scheme = shallowRef<CustomerScheme>()
  const shopId = computed((): Id => Number(choice.value?.shop[0]?.id) || 0)
  let latest = 0

  /** Resolves when the configuration is there; `scheme` follows. */
  async function start() {
    ;[config.value, user.value] = await Promise.all([metadata.get(models), metadata.getUser()])
  }

  async function loadScheme() {
    const mine = ++latest
    const { department, classify = [], tag = [] } = config.value
    const chosen = choice.value?.department ?? []
    const numbers = (chosen.length ? chosen : departmentsOf([shopId.value], department ?? [])).map(({ no }) => no)
    const types = ['classifyType', 'tagType', 'actionType'] as const
    const { classifyType, tagType, actionType } = ownScheme(await readScheme(types, { [shopId.value]: numbers }))
    if (mine !== latest) return
    scheme.value = {
      classifyType: (classifyType ?? []) as Coded[],
      tagType: (tagType ?? []) as Coded[],
      actionType: (actionType ?? []) as ActionType[],
      classify,
      tag: tag as Coded[],
    }
  }
  const place = () => [config.value, shopId.value, choice.value?.department.map(({ no }) => no).join()]
  watch(place, () => void (shopId.value && config.value.shop && loadScheme().catch(() => undefined)))

  /** Looks at somebody else's customers; the other customer pages follow. */
  function choose(now: QuickChoice, isKept = true) {
    choice.value = now
    if (isKept) keepQuickChoice(now)
  }

  return {
    config,
    user,
    role: computed(() => user.value.managerRole ?? ''),
    choice,
    shopId,
    scheme,
    tags: computed(() => tagTree({ types: scheme.value?.tagType ?? [], tags: scheme.value?.tag ?? [] })),
    classes: computed(() => classTree(scheme.value?.classifyType ?? [], scheme.value?.classify ?? [])),
    /** Where the merchant hides them, no page shows a customer's mobile. */
    showsMobiles: computed(() => config.value.merchantConfig?.[0]?.isMobileUnvisable === 'N'),
    start,
    choose,
    readQuickChoice,
  }
}

export type MemberListState = ReturnType<typeof useMemberListState>
