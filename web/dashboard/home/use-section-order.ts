import { computed, ref, type Ref } from 'vue'
import { can } from '@/core/metadata/permissions'
import { isHeadOffice, overseesStaff } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import { readSectionOrder } from '../section-order'

/** The sections of home in the user's order, as far as permissions and role allow them. */
export function useSectionOrder(user: Ref<SignedInUser>) {
  /** Whether the activity section has anything to show. It reports this itself. */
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

  /** Sections that the settings don't offer. */
  const hiddenModuleList = computed(() =>
    order.value.map(({ key }) => key).filter(key => !isAllowed.value[key] || (key === 'push' && !hasNews.value)))

  return { sections, hiddenModuleList, hasNews }
}
