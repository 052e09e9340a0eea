import { computed, ref, shallowRef, watch } from 'vue'
import { getLiveRooms, getPromotedItems, getPromotionConfig } from '../calls/promotion'
import type { LiveRoom, PromotedItem } from '../records/promotion'
import { contentOf } from '@/core/request/content-of'
import { openWebPage } from '@/core/phone/web-page'
import { environment, metadata } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import { useRows } from '@/kit/requests/use-rows'
import { wait } from '@/runtime/wait'

/** Number of products that are requested. It is large enough to load all of them at once. */
const pageSize = 999_999

/** Longest time for which loaded products stay hidden until the live rooms have loaded, too, in milliseconds. */
const longestWait = 2000

const order = { orderCloums: 'USER_PROFIT', orderSorts: 'desc' } as const

/** Returns the address of a product in the online mall. Purchases through this address are credited to the user. */
function mallItemUrl(id: number) {
  const base = environment.h5BaseURL
  const env = base.includes('staging/') ? 1 : base.includes('prestg/') ? 2 : 0
  const query = encodeURIComponent(JSON.stringify({ id, userId: metadata.getMuser().id }))
  return `${base}pagesA/mall/detail/index?mid=${metadata.getMerchantId()}&env=${env}&query=${query}`
}

/**
 * Loads all products for which the user gets a commission, and the live rooms. `rooms` is `undefined` until the live rooms are loaded, and
 * for merchants without live streams.
 */
export function usePromotion() {
  const { answer: loadedRooms, load: loadRooms } = useLatest(async () => {
    const config = await getPromotionConfig().then(contentOf)
    return config.isWebcastEnable === 'Y' ? getLiveRooms().then(contentOf) : undefined
  })
  const rooms = shallowRef<LiveRoom[]>()

  const items = useRows(
    async page => {
      const roomsRequest = loadRooms()
      try {
        const reply = await getPromotedItems({ ...page, ...order })
        const content = reply.content?.filter(({ userProfit }) => userProfit)
        return { ...reply, content, count: content?.length }
      } finally {
        // Waits for the live rooms, but not longer than `longestWait`, because live rooms that appear after the products push the products
        // down.
        const showRooms = roomsRequest.then(() => void (rooms.value = loadedRooms.value))
        await Promise.race([showRooms, wait(longestWait)])
      }
    },
    { pageSize },
  )
  const roomNo = ref('')
  watch(rooms, now => (roomNo.value ||= now?.[0]?.no ?? ''))
  const room = computed(() => rooms.value?.find(({ no }) => no === roomNo.value))

  return { ...items, rooms, room, roomNo, openItem: ({ id }: PromotedItem) => openWebPage(mallItemUrl(id)) }
}
