import { computed, ref, type Ref } from 'vue'
import type { SignedInUser } from '@/core/records/staff'
import { allowedSections, getSectionOrder } from './settings/sections'

/**
 * Returns the sections that the home page shows, and those that its settings don't offer (`hiddenInSettings`). If the caller sets `hasNews`
 * to `false`, the settings don't offer the notifications, but `sections` still contains them.
 */
export function useSectionOrder(user: Ref<SignedInUser>) {
  const hasNews = ref(true)

  const isAllowed = computed(() => allowedSections(user.value.managerRole))

  const order = computed(() => getSectionOrder(user.value.id))
  const sections = computed(() => order.value.filter(({ key, showSwitch }) => showSwitch && isAllowed.value[key]).map(({ key }) => key))

  const hiddenInSettings = computed(() =>
    order.value.map(({ key }) => key).filter(key => !isAllowed.value[key] || (key === 'push' && !hasNews.value)),
  )

  return { sections, hiddenInSettings, hasNews }
}
