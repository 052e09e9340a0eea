import type { LastLoginInfo } from '../records/sign-in'
import { db, metadata, monitor, router, session } from '../services'
import { chooseEdition } from '../theme/choose-edition'
import type { Id } from '../wire'
import { openLiveLine } from './live-line'

/**
 * Opens the home page for somebody the server has just let in: remembers her choice, and loads what every page needs
 * of her. Whatever pages were open go, and with them all that they held of whoever was signed in before.
 */
export async function enterApp(mobile: string, accountId: Id, chosen: LastLoginInfo) {
  db.setItem('QYR_BUSINESS_mobile', mobile)
  session.lastChoice.remember({ ...chosen, mobile })
  // What else she can work as, she finds at the next pull-down if the server doesn't say it now.
  if (chosen.userId) await session.loadAccountUsers({ accountId, mobile }).catch(() => undefined)
  try {
    const user = await metadata.getUser()
    await metadata.get(['merchantInterConfig', 'shop', 'position', 'shopModule'])
    chooseEdition(user)
    await openLiveLine()
    await router.replaceAll({ name: 'dashboard' })
  } catch (error) {
    monitor.sendAppError(error, 'login getUser')
  }
}
