import { computed, reactive, watch } from 'vue'
import { getWeComCustomers, getWeComCustomerSum } from '@/core/calls/wecom'
import { isRecord, parseJson } from '@/core/json'
import { servesCustomers } from '@/core/metadata/roles'
import { useModel } from '@/core/metadata/use-model'
import type { WeComContactQuery } from '@/core/records/wecom'
import { contentOf } from '@/core/request/content-of'
import { usePageParams } from '@/core/router/pages'
import { readId } from '@/core/router/readers'
import { db, metadata, session } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import { useRows } from '@/kit/requests/use-rows'
import { contactScope } from '@/salon/wecom-contacts/contact-scope'
import { readLastFilter, readPreset, startFilter, toQuery, type FriendFilter } from './filters'

/** Storage key of the last query, whose filters apply again when the page opens the next time. The home page deletes it. */
const lastQueryKey = 'WECHAT_LIST_CACHE_PARAMS'

/**
 * Returns what differs from `startFilter` when the page opens: the filter of a link on the home page or, without a link, of the last visit.
 */
function readInitialFilter(): Partial<FriendFilter> {
  const { optType, shopInfo } = usePageParams<'wechatList'>()
  const user = metadata.getMuser()
  if (optType || shopInfo) {
    db.removeItem(lastQueryKey)
    const [shop] = shopInfo ?? []
    return { ...readPreset(optType), shopId: shop ? readId(shop.id) : user.shopId }
  }
  const last = parseJson(db.getItem(lastQueryKey))
  return isRecord(last) ? readLastFilter(last as WeComContactQuery) : { shopId: user.shopId }
}

/**
 * Loads the WeCom contacts of the shop in `filter`. Without a shop, and for advisers and beauticians, loads only the user's own contacts.
 * `storeQuery` stores the filter, but the next visit restores only its shop and either `hasLeft` or `isLinked`.
 */
export function useFriends() {
  const isOwnOnly = servesCustomers(metadata.getMuser().managerRole)
  const weComUserId = session.wecomUserId()
  const classes = useModel('classify')
  const filter = reactive({ ...startFilter(), ...readInitialFilter() })

  const shopId = computed(() => (isOwnOnly ? undefined : filter.shopId))

  const query = () => toQuery({ ...filter, shopId: shopId.value }, weComUserId, classes.value)
  const list = useRows(
    async page => {
      // Waits for the employees, because a row would grow when their names arrive.
      const employees = metadata.get(['user']).catch(() => undefined)
      const reply = await getWeComCustomers({ ...query(), ...page })
      await employees
      return reply
    },
    { of: ['contact', 'customer'] },
  )
  watch(filter, list.load)

  const counts = useLatest((scope: ReturnType<typeof contactScope>) => getWeComCustomerSum(scope).then(contentOf), { of: 'contact' })
  watch(shopId, now => counts.load(contactScope(now, weComUserId)), { immediate: true })

  return {
    ...list,
    filter,
    shopId,
    canChooseShop: !isOwnOnly,
    weComUserId,
    unlinkedCount: computed(() => counts.answer.value?.unBindNum),
    storeQuery: () => db.setItem(lastQueryKey, JSON.stringify(query())),
  }
}
