import { computed, shallowRef, watch } from 'vue'
import { isSameJson } from '@/core/json'
import type { MetadataModel, Models } from '@/core/metadata/models'
import { once } from '@/core/once'
import type { ActionType } from '@/core/records/action'
import type { CodedRecord } from '@/core/records/config'
import type { CustomerClass } from '@/core/records/customer-class'
import type { SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { departmentsOf } from '@/salon/org-selector/org-lists'
import { readScheme } from '@/salon/shop-config/read-scheme'
import { saveQuickChoice, readQuickChoice, type QuickChoice } from './quick-choice'
import { createClassTree, createTagTree } from '@/salon/customer-classes/trees'

const wanted = [
  'tag',
  'shop',
  'user',
  'department',
  'position',
  'classify',
  'classifyType',
  'tagType',
  'actionType',
  'source',
  'customerRemark',
  'merchantConfig',
  'customerGradeConfig',
  'customerGlobalConfig',
] as const satisfies MetadataModel[]

/** The class types, tag types and to-do types that the chosen shop and department use. */
export interface CustomerScheme {
  classifyType: CodedRecord[]
  tagType: CodedRecord[]
  actionType: ActionType[]
  /** All classes, because customers can have classes that their shop doesn't use. */
  classify: CustomerClass[]
  tag: CodedRecord[]
}

/**
 * State of the customer pages: configuration, user, chosen shop and employees, and the classes and tags that the shop uses. Starts
 * with the choice `given`, otherwise with the shop that the page was opened for, otherwise with the last choice.
 */
export function useMemberListState(given?: QuickChoice, openedShopId?: Id) {
  const config = shallowRef<Models<(typeof wanted)[number]>>({})
  const user = shallowRef<SignedInUser>({})
  const choice = shallowRef<QuickChoice>()
  const scheme = shallowRef<CustomerScheme>()
  const shopId = computed((): Id | undefined => Number(choice.value?.shop[0]?.id) || undefined)
  let latest = 0

  async function loadConfigAndChoice() {
    const [models, person] = await Promise.all([metadata.get(wanted), metadata.getUser()])
    config.value = models
    user.value = person
    choice.value = given ?? readQuickChoice(models.shop, person, openedShopId)
  }

  /** Loads the configuration and the user, and chooses the initial shop and employees. Further calls only load again after a failure. */
  const start = once(loadConfigAndChoice)

  async function loadScheme() {
    if (!shopId.value || !config.value.shop) return
    const request = ++latest
    const { department, classify = [], tag = [] } = config.value
    const chosen = choice.value?.department ?? []
    const numbers = (chosen.length ? chosen : departmentsOf([shopId.value], department ?? [])).map(({ no }) => no)
    const types = ['classifyType', 'tagType', 'actionType'] as const
    const used = await readScheme(types, shopId.value, numbers)
    if (request === latest) scheme.value = { ...used, classify, tag }
  }
  const schemeScope = () => [config.value, shopId.value, choice.value?.department.map(({ no }) => no).join()]
  watch(schemeScope, () => void loadScheme().catch(() => undefined))

  /** Changes the choice of shop and employees on this page, and stores the choice for all other customer pages. */
  function choose(chosen: QuickChoice) {
    choice.value = chosen
    saveQuickChoice(chosen)
  }

  /** Applies the stored choice of shop and employees, which may have been made on another customer page. */
  function applySharedChoice() {
    const now = readQuickChoice(config.value.shop, user.value)
    if (!isSameJson(now, choice.value)) choice.value = now
  }

  return {
    config,
    user,
    role: computed(() => user.value.managerRole ?? ''),
    choice,
    shopId,
    scheme,
    tags: computed(() => createTagTree({ types: scheme.value?.tagType ?? [], tags: scheme.value?.tag ?? [] })),
    classes: computed(() => createClassTree(scheme.value?.classifyType ?? [], scheme.value?.classify ?? [])),
    start,
    /** Loads `scheme`, for pages that need it before they can show anything. */
    loadScheme,
    choose,
    applySharedChoice,
  }
}

export type MemberListState = ReturnType<typeof useMemberListState>
