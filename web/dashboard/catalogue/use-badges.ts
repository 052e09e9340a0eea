import { computed, onBeforeUnmount, watch } from 'vue'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'
import { counters } from './counters'

/** The badges of a page's functions. Only functions on the page are counted. */
export function useBadges(props: { readonly user: SignedInUser; readonly shopId: Id }, isShown: (key: string) => boolean) {
  const counts = Object.entries(counters).map(([key, count]) => {
    const { answer, load } = useLatest(async (user: SignedInUser, shopId: Id): Promise<number | undefined> => {
      const asked = count(user, shopId)?.then(contentOf)
      const counted = await asked?.catch(() => undefined)
      return counted === undefined ? answer.value : (counted ?? 0)
    })
    /** The user's staff record says which bookings to count, so nothing is counted before it has loaded. */
    const isWanted = () => !!props.user.status && isShown(key)
    const ask = () => (isWanted() ? load(props.user, props.shopId) : undefined)
    watch([isWanted, () => props.user.id, () => props.user.managerRole, () => props.shopId], ask, { immediate: true })
    return { key, answer, ask }
  })

  const badges = computed(() => Object.fromEntries(counts.map(({ key, answer }) => [key, answer.value ?? 0])))
  const countAgain = () => counts.forEach(({ ask }) => void ask())

  // Events from colleagues come in bursts.
  let timer: ReturnType<typeof setTimeout> | undefined
  const page = usePageLife()
  const stop = bus.on('socket-event', ({ ext }) => {
    if (ext?.createUser?.id === props.user.id || page?.shown === false) return
    clearTimeout(timer)
    timer = setTimeout(countAgain, 50)
  })
  onBeforeUnmount(() => {
    clearTimeout(timer)
    stop()
  })

  return { badges, countAgain }
}
