import { computed, shallowRef, watch } from 'vue'
import type { MetadataModel, Models } from '@/core/metadata/models'
import type { ActionType } from '@/core/records/action'
import type { CodedRecord } from '@/core/records/config'
import type { CustomerClass } from '@/core/records/customer-class'
import type { SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { once } from '@/kit/cures/once'
import { departmentsOf } from '../org-selector/org-lists'
import { ownScheme, readScheme } from '../member-state/read-scheme'
import { keepQuickChoice, readQuickChoice, type QuickChoice } from './quick-choice'
import { classTree, tagTree } from './trees'

const wanted = [
  'tag', 'shop', 'user', 'department', 'position', 'classify', 'classifyType', 'tagType', 'actionType', 'source',
  'customerRemark', 'merchantConfig', 'customerGradeConfig', 'customerGlobalConfig',
] as const satisfies MetadataModel[]

/** What the chosen shop and department use of the merchant's classes, tags and kinds of to-dos. */
export interface CustomerScheme {
  classifyType: CodedRecord[]
  tagType: CodedRecord[]
  actionType: ActionType[]
  /** All there are: what a customer bears may come from another shop. */
  classify: CustomerClass[]
  tag: CodedRecord[]
}

/**
 * What every page that lists customers knows beside its rows: the merchant's configuration, who is signed in, whose
 * customers she looks at, and which classes and tags are used there. Without `given` the choice made last holds.
 */
export function useMemberListState(given?: QuickChoice) {
  const config = shallowRef<Models<(typeof wanted)[number]>>({})
  const user = shallowRef<SignedInUser>({})
  const choice = shallowRef<QuickChoice>()
  const scheme = shallowRef<CustomerScheme>()
  const shopId = computed((): Id => Number(choice.value?.shop[0]?.id) || 0)
  let latest = 0

  async function begin() {
    const [models, person] = await Promise.all([metadata.get(wanted), metadata.getUser()])
    config.value = models
    user.value = person
    choice.value = given ?? readQuickChoice(models.shop, person)
  }

  /** Resolves when all but `scheme`, which follows, is there. Every load waits for it, so that trying again begins here. */
  const start = once(begin)

  async function loadScheme() {
    if (!shopId.value || !config.value.shop) return
    const mine = ++latest
    const { department, classify = [], tag = [] } = config.value
    const chosen = choice.value?.department ?? []
    const numbers = (chosen.length ? chosen : departmentsOf([shopId.value], department ?? [])).map(({ no }) => no)
    const types = ['classifyType', 'tagType', 'actionType'] as const
    const { classifyType, tagType, actionType } = ownScheme(await readScheme(types, { [shopId.value]: numbers }))
    if (mine !== latest) return
    scheme.value = {
      classifyType: (classifyType ?? []) as CodedRecord[],
      tagType: (tagType ?? []) as CodedRecord[],
      actionType: (actionType ?? []) as ActionType[],
      classify,
      tag,
    }
  }
  const place = () => [config.value, shopId.value, choice.value?.department.map(({ no }) => no).join()]
  watch(place, () => void loadScheme().catch(() => undefined))

  /** Looks at somebody else's customers; the other customer pages follow. */
  function choose(now: QuickChoice) {
    choice.value = now
    keepQuickChoice(now)
  }

  /** Takes over what another customer page has chosen meanwhile. */
  function follow() {
    const now = readQuickChoice(config.value.shop, user.value)
    if (JSON.stringify(now) !== JSON.stringify(choice.value)) choice.value = now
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
    start,
    /** For pages that show nothing without it. */
    loadScheme,
    choose,
    follow,
  }
}

export type MemberListState = ReturnType<typeof useMemberListState>
