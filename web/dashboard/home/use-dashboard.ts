import { computed, onBeforeUnmount } from 'vue'
import { onChange, reportChange } from '@/core/changes'
import { db, session, wecom } from '@/core/services'
import { bus } from '@/runtime/bus'
import { onReturn } from '@/runtime/page'
import type { Id } from '@/core/wire'
import { wait } from '@/runtime/wait'
import { useLaunchCode } from '../scan/use-launch-code'
import { refreshSections } from './sections/refresh'
import { useCurrentUser } from './use-current-user'
import { useRoles } from './use-roles'
import { useUserConfig } from './use-user-config'
import { useWorkStatus } from './use-work-status'

interface ShopSelection {
  shop: (Id | string | { id: Id })[]
}

/** Time in milliseconds after which the loading indicator disappears, even if some responses are missing. */
const maxPullTime = 1500

/**
 * Loads what the sections of the home page share, such as the user, the shop and the settings. When the user returns to the page, the
 * sections are loaded again.
 */
export function useDashboard() {
  const person = useCurrentUser()
  const { user, shopId, shops, isWithoutShop, level } = person
  const { config, loadConfig } = useUserConfig(user)
  const { workStatus, loadWorkStatus } = useWorkStatus(user)
  const roles = useRoles(user)
  useLaunchCode()
  // Forgets the employees who were chosen on the customer pages, in case the app was closed there.
  db.removeItem('FAST_SEARCH_PARAMS')

  const place = computed(() => {
    const shop = user.value.shopId ? shops.value?.[0]?.name : '总部'
    return [level.value?.name, shop].filter(Boolean).join(' · ')
  })

  const loadAll = () => Promise.all([person.load(), loadConfig(), loadWorkStatus()])

  /** Whether the user and the settings have loaded. After a start without a connection, they are missing. */
  const isComplete = () => !!config.value?.userId && !person.failure.value

  function reloadSections() {
    refreshSections()
    void (isComplete() ? loadWorkStatus() : loadAll())
  }

  async function loadRoles() {
    const { accountId, mobile } = user.value
    // In WeCom, users can only switch to roles that are linked to their WeCom account.
    if (wecom.isQYWX) await wecom.loadRoles(session.wecomUserId())
    else if (accountId && mobile) await session.loadAccountUsers({ accountId, mobile }).catch(() => undefined)
    roles.updateRoles()
  }

  async function reloadPage() {
    void loadRoles()
    reportChange('action')
    refreshSections()
    await Promise.race([loadAll(), wait(maxPullTime)])
  }

  /** Changes the home page to the first of the chosen shops. If none or head office is chosen, the home page has no shop. */
  function selectShopData({ shop: [first] }: ShopSelection) {
    const id = Number(typeof first === 'object' ? first.id : first)
    shopId.value = id > 0 ? id : undefined
  }

  onBeforeUnmount(bus.on('qxwx_user_login_complete', roles.updateRoles))

  // Loads the user or the settings if they are still missing. After an interrupted connection, changes of all subjects are reported, too.
  onChange('staff', () => isComplete() || loadAll())

  onReturn(() => requestAnimationFrame(() => setTimeout(reloadSections)))
  void loadAll()

  return {
    user,
    shopId,
    isWithoutShop,
    failure: person.failure,
    load: loadAll,
    place,
    config,
    workStatus,
    roles,
    selectShopData,
    reloadPage,
  }
}
