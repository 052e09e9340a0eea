import { computed, watch } from 'vue'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { counters } from './counters'

/** The numbers on a page's functions. Only functions that the page shows are counted; a failure leaves the last number. */
export function useBadges(props: { readonly user: SignedInUser; readonly shopId: Id }, isShown: (key: string) => boolean) {
  const counts = Object.entries(counters).map(([key, { count, of }]) => {
    const { answer, refresh } = useLatest(async (user: SignedInUser, shopId: Id) => {
      const reply = await count(user, shopId)
      return reply ? (contentOf(reply) ?? 0) : 0
    }, { of })
    /** The staff record says which employees the user's bookings belong to, so it has to load first. */
    const isWanted = () => !!props.user.status && isShown(key)
    const load = () => (isWanted() ? refresh(props.user, props.shopId) : undefined)
    watch([isWanted, () => props.user.id, () => props.user.managerRole, () => props.shopId], load, { immediate: true })
    return { key, answer, load }
  })

  return {
    badges: computed(() => Object.fromEntries(counts.map(({ key, answer }) => [key, answer.value ?? 0]))),
    countAgain: () => counts.forEach(({ load }) => void load()),
  }
}
