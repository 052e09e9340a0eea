import { computed, ref, type Ref } from 'vue'
import { can } from '@/core/metadata/permissions'
import { isHeadOffice, overseesStaff } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import { readSectionOrder } from '../section-order'

/** Which sections the home page has and in what order: what she has chosen, as far as her permissions and role allow it. */
export function useSectionOrder(user: Ref<SignedInUser>) {
  /** The section of what has happened says itself whether there is anything recent to show. */
  const hasNews = ref(true)

  const isAllowed = computed<Record<string, boolean>>(() => {
    const role = user.value.managerRole
    return {
      kpi: can('seeKpis'),
      todo: can('openTodos') && !isHeadOffice(role),
      push: can('openActivity'),
      event: can('seeEvents'),
      audit: overseesStaff(role),
    }
  })

  const order = computed(() => readSectionOrder(user.value.id))
  const sections = computed(() =>
    order.value.filter(({ key, showSwitch }) => showSwitch && isAllowed.value[key]).map(({ key }) => key))

  /** What the settings don't offer. */
  const hiddenModuleList = computed(() =>
    order.value.map(({ key }) => key).filter(key => !isAllowed.value[key] || (key === 'push' && !hasNews.value)))

  return { sections, hiddenModuleList, hasNews }
}
