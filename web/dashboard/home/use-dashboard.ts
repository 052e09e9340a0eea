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

/** What a shop selector emits: the chosen shops, or only their ids. */
interface ShopSelection {
  shop: (Id | string | { id: Id })[]
}

/** Milliseconds after which the loading indicator disappears, even if responses are missing. */
const maxPullTime = 1500

/** State that the sections of the home page share. Also reloads the sections when the page is shown again. */
export function useDashboard() {
  const person = useCurrentUser()
  const { user, shopId, shops, isWithoutShop, level } = person
  const { config, loadConfig } = useUserConfig(user)
  const { workStatus, loadWorkStatus } = useWorkStatus(user)
  const roles = useRoles(user)
  useLaunchCode()
  // If the app was closed on a customer page, these pages no longer start with the employees that were chosen there.
  db.removeItem('FAST_SEARCH_PARAMS')

  const place = computed(() => {
    const shop = user.value.shopId ? shops.value?.[0]?.name : '总部'
    return [level.value?.name, shop].filter(Boolean).join(' · ')
  })

  const loadAll = () => Promise.all([person.load(), loadConfig(), loadWorkStatus()])

  /** Whether the user and the settings have loaded. After a start without a connection, they are missing. */
  const isComplete = () => !!config.value?.userId && !person.failure.value

  /** Reloads the figures of the sections, and whether the user is at work. If something is missing, loads everything again. */
  function reloadSections() {
    refreshSections()
    void (isComplete() ? loadWorkStatus() : loadAll())
  }

  /** Loads the roles that the user can switch to. */
  async function loadRoles() {
    const { accountId, mobile } = user.value
    // In WeCom, users can only switch to roles that are linked to their WeCom account.
    if (wecom.isQYWX) await wecom.loadRoles(session.wecomUserId())
    else if (accountId && mobile) await session.loadAccountUsers({ accountId, mobile }).catch(() => undefined)
    roles.updateRoles()
  }

  /** Loads the whole page again. Resolves after `maxPullTime` at the latest. */
  async function pullDown() {
    void loadRoles()
    reportChange('action')
    refreshSections()
    await Promise.race([loadAll(), wait(maxPullTime)])
  }

  function selectShopData({ shop: [first] }: ShopSelection) {
    const id = Number(typeof first === 'object' ? first.id : first)
    shopId.value = id > 0 ? id : undefined
  }

  onBeforeUnmount(bus.on('qxwx_user_login_complete', roles.updateRoles))

  // When the connection is back, changes are reported for all subjects. Loads what couldn't be loaded without it.
  onChange('staff', () => isComplete() || loadAll())

  onReturn(() => requestAnimationFrame(() => setTimeout(reloadSections)))
  void loadAll()

  return { user, shopId, isWithoutShop, failure: person.failure, load: loadAll, place, config, workStatus, roles, selectShopData, pullDown }
}
