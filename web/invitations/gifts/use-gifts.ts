import { computed, ref } from 'vue'
import { getStaffGifts } from '../calls/invitations'
import { isHeadOffice, servesCustomers } from '@/core/metadata/roles'
import type { GiftHolding } from '../records/invitation'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

export const giftKinds = { ordinary: '普通礼品', invite: '邀客资格礼品' }

/** Returns whether a gift turns its buyer into an inviter. Such gifts are only shared as a poster. */
export const makesInviter = ({ present }: GiftHolding) => present.presentType === 'INVITE'

/**
 * Loads the gifts that the user can still give away in a shop. Without `shopId`, and always for users of head office, loads the gifts of
 * all shops.
 */
export async function loadOwnGifts(shopId?: Id) {
  const { id: userId = 0, managerRole } = metadata.getMuser()
  const holdings = await getStaffGifts({
    userId,
    shopId: isHeadOffice(managerRole) ? undefined : shopId,
    positionNo: servesCustomers(managerRole) ? managerRole : undefined,
  }).then(contentOf)
  return holdings.filter(({ stockNum }) => stockNum > 0)
}

export function useGifts() {
  const { answer, failure, loading, load } = useLatest(loadOwnGifts, { of: 'invitation' })
  const kind = ref<keyof typeof giftKinds>('ordinary')
  const gifts = computed(() => answer.value?.filter(holding => makesInviter(holding) === (kind.value === 'invite')))
  const ordinaryGifts = computed(() => answer.value?.filter(holding => !makesInviter(holding)) ?? [])
  return { kind, gifts, ordinaryGifts, failure, loading, load }
}
