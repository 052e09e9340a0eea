import type { LastLoginInfo } from '../records/sign-in'
import { db, metadata, router, session } from '../services'
import { chooseEdition } from '../theme/choose-edition'
import type { Id } from '../wire'
import { connectSocket } from './connect-socket'

/**
 * Opens the home page after a sign-in, in place of all other pages. It opens even if the user's data can't be loaded: the home
 * page shows the failure and loads again.
 */
export async function enterApp(mobile: string, accountId: Id, chosen: LastLoginInfo) {
  db.setItem('QYR_BUSINESS_mobile', mobile)
  session.lastChoice.remember({ ...chosen, mobile })
  // The user's other roles are loaded again when the home page is pulled down.
  if (chosen.userId) await session.loadAccountUsers({ accountId, mobile }).catch(() => undefined)
  const user = await metadata.getUser().catch(metadata.getMuser)
  chooseEdition(user)
  await connectSocket()
  await router.replaceAll({ name: 'dashboard' })
}
