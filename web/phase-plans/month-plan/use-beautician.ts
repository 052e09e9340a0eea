import { computed } from 'vue'
import { isAdviser, isBeautician } from '@/core/metadata/roles'
import type { ParamsOf } from '@/core/router/pages'
import type { StaffUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

/**
 * Returns the adviser who leads a beautician's group, or `undefined` if there is none. The position is checked, because beauticians can
 * have the same group number.
 */
export const adviserOf = (staff: readonly StaffUser[], { groupSubNo, shopId }: StaffUser) =>
  groupSubNo
    ? staff.find(
        ({ status, levels, ...each }) =>
          status === 'NORMAL'
          && each.shopId === shopId
          && each.groupNo === groupSubNo
          && !!levels?.some(({ positionNo }) => isAdviser(positionNo)),
      )
    : undefined

export interface PlanSubject {
  beautician: StaffUser
  /** The adviser who approves the plan. */
  adviser?: StaffUser
  /** Whether the user has been asked to approve the plan. Otherwise it is the user's own. */
  isApproval: boolean
  planId?: Id
}

/**
 * Determines whose plan the page shows (`subject`): the user's own, or that of the beautician in a notification. `subject` is `undefined`
 * until `isReady` is `true`, and if there is no such beautician.
 */
export function useBeautician(ext: ParamsOf<'beauticianPhase'>['ext']) {
  const { answer, failure, load } = useLatest(async (): Promise<{ subject?: PlanSubject }> => {
    const [user, { user: staff = [] }] = await Promise.all([metadata.getUser(), metadata.getOrReject(['user', 'tag', 'position'])])
    // A notification about another employee's plan asks for approval; one about the user's own plan reports the decision.
    const isApproval = !!ext?.userId && ext.userId !== user?.id
    const beautician = staff.find(({ id }) => id === (isApproval ? ext.userId : user?.id))
    if (!beautician || (!isApproval && !isBeautician(user?.managerRole))) return {}
    return { subject: { beautician, adviser: adviserOf(staff, beautician), isApproval, planId: isApproval ? ext.id : undefined } }
  })
  void load()
  return { subject: computed(() => answer.value?.subject), isReady: computed(() => !!answer.value), failure, load }
}
