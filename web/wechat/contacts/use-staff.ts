import { computed, shallowRef } from 'vue'
import type { Models } from '@/core/metadata/models'
import { servesCustomers, worksAlone } from '@/core/metadata/roles'
import { once } from '@/core/once'
import type { SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { ChosenStaff } from '@/salon/org-selector/org-lists'

export type StaffChoice = ReturnType<typeof useStaff>

/**
 * Holds the employees whose contacts are listed, after `start` has loaded the data. Advisers and beauticians first see
 * their own contacts.
 */
export function useStaff() {
  const models = shallowRef<Models<'shop' | 'department' | 'position' | 'user'>>({})
  const user = shallowRef<SignedInUser>({})
  const chosen = shallowRef<ChosenStaff[]>([])

  async function loadModelsAndUser() {
    const [known, person] = await Promise.all([metadata.get(['shop', 'department', 'position', 'user']), metadata.getUser()])
    models.value = known
    user.value = person
  }

  const isOwn = computed(() => servesCustomers(user.value.managerRole))
  const shown = computed(() => (chosen.value.length || !isOwn.value ? chosen.value : [user.value]))

  return {
    models,
    user,
    chosen,
    shown,
    /** If `staff` is empty, the default employees are used again. */
    choose: (staff: ChosenStaff[]) => void (chosen.value = staff),
    nos: computed(() => shown.value.flatMap(({ no }) => no ?? []).join(',')),
    /** Whether the user can only see the default employees. */
    isFixed: computed(() => worksAlone(user.value)),
    /** Loads the configuration and the user. Call it before each request: it runs again only after a failure. */
    start: once(loadModelsAndUser),
  }
}
