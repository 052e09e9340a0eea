import { computed, shallowRef } from 'vue'
import type { Models } from '@/core/metadata/models'
import { isAdviser, isBeautician, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import { once } from '@/kit/cures/once'
import type { ChosenStaff } from '@/salon/org-selector/org-lists'

export type StaffChoice = ReturnType<typeof useStaff>

/** Whose contacts a page shows: of all staff, or of some. Advisers and beauticians begin with their own. */
export function useStaff() {
  const models = shallowRef<Models<'shop' | 'department' | 'position' | 'user'>>({})
  const user = shallowRef<SignedInUser>({})
  const chosen = shallowRef<ChosenStaff[]>([])

  async function begin() {
    const [known, person] = await Promise.all([metadata.get(['shop', 'department', 'position', 'user']), metadata.getUser()])
    models.value = known
    user.value = person
  }

  const isOwn = computed(() => servesCustomers(user.value.managerRole))
  /** Her own where she has chosen nobody. */
  const shown = computed(() => (chosen.value.length || !isOwn.value ? chosen.value : [user.value]))

  return {
    models, user, chosen, shown,
    choose: (staff: ChosenStaff[]) => void (chosen.value = staff),
    /** Numbers, joined with commas. */
    nos: computed(() => shown.value.flatMap(({ no }) => no ?? []).join(',')),
    /** Beauticians have nobody else to look at, nor have advisers without a group. */
    isFixed: computed(() => isBeautician(user.value.managerRole) || (isAdviser(user.value.managerRole) && !user.value.groupNo)),
    /** Every load waits for it, so that trying again begins here. */
    start: once(begin),
  }
}
