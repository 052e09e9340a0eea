import { computed, watch } from 'vue'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { counters } from './counters'

/**
 * Loads the numbers that tiles show as badges, and loads them again after changes. Sends no request for a tile before `isShown` has
 * returned `true` for its key.
 */
export function useBadges(props: { readonly user: SignedInUser; readonly shopId?: Id }, isShown: (key: string) => boolean) {
  const counts = Object.entries(counters).map(([key, { count, of, isOfShop }]) => {
    const { answer, loadUnlessRunning } = useLatest(
      async (user: SignedInUser, shopId?: Id) => {
        const reply = await count(user, shopId)
        return reply ? (contentOf(reply) ?? 0) : 0
      },
      { of, shops: (_, shopId) => (isOfShop ? shopId : undefined) },
    )
    /** Whether to load the tile's number. The request needs the user's complete record, in which `status` is set. */
    const isWanted = () => !!props.user.status && isShown(key)
    const load = () => (isWanted() ? loadUnlessRunning(props.user, props.shopId) : undefined)
    watch([isWanted, () => props.user.id, () => props.user.managerRole, () => props.shopId], load, { immediate: true })
    return { key, answer, load }
  })

  return {
    badges: computed(() => Object.fromEntries(counts.map(({ key, answer }) => [key, answer.value ?? 0]))),
    reloadBadges: () => counts.forEach(({ load }) => void load()),
  }
}
