import { computed, onBeforeUnmount } from 'vue'
import { reportChange } from '@/core/changes'
import { session, wecom } from '@/core/services'
import { bus } from '@/runtime/bus'
import { onPageShow } from '@/runtime/page'
import type { Id } from '@/core/wire'
import { useLaunchCode } from '../scan/use-launch-code'
import { refreshSections } from '../sections/refresh'
import { usePerson } from './use-person'
import { useRoles } from './use-roles'
import { useUserConfig } from './use-user-config'
import { useWorkStatus } from './use-work-status'

/** The selection of a shop selector: shops or only their ids. */
interface ShopSelection {
  shop: (Id | string | { id: Id })[]
}

/** In milliseconds. The spinner disappears then, even if responses are missing. */
const longestPull = 1500

/** The state that the sections of home share, and when they reload. */
export function useDashboard() {
  const person = usePerson()
  const { user, shopId, shops, level } = person
  const { config, loadConfig } = useUserConfig(user)
  const { workStatus, loadWorkStatus } = useWorkStatus(user)
  const roles = useRoles(user)
  useLaunchCode()

  const place = computed(() => {
    const shop = user.value.shopId ? shops.value[0]?.name : '总部'
    return [level.value?.name, shop].filter(Boolean).join(' · ')
  })

  const load = () => Promise.all([person.load(), loadConfig(), loadWorkStatus()])

  function refresh() {
    refreshSections()
    // Loads what is missing after a start without a connection.
    void (config.value?.userId && !person.failure.value ? loadWorkStatus() : load())
  }

  async function loadRoles() {
    const { accountId, mobile } = user.value
    // WeCom users can only change to the roles that are linked to their WeCom user.
    if (wecom.isQYWX) await wecom.loadRoles(session.wecomUserId())
    else if (accountId && mobile) await session.loadAccountUsers({ accountId, mobile }).catch(() => undefined)
    roles.readAgain()
  }

  async function pullDown() {
    void loadRoles()
    reportChange('action')
    refreshSections()
    await Promise.race([load(), new Promise(resolve => setTimeout(resolve, longestPull))])
  }

  function selectShopData({ shop: [first] }: ShopSelection) {
    shopId.value = Number(typeof first === 'object' ? first.id : first) || 0
  }

  onBeforeUnmount(bus.on('qxwx_user_login_complete', roles.readAgain))

  let seen = false
  onPageShow(() => {
    // The page is drawn before it loads.
    if (seen) requestAnimationFrame(() => setTimeout(refresh))
    seen = true
  })
  void load()

  return { user, shopId, failure: person.failure, load, place, config, loadConfig, workStatus, roles, selectShopData, pullDown }
}
