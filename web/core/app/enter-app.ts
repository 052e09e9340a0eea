import type { LastLoginInfo } from '../records/sign-in'
import { reportHomeOpening } from '../phone/start-reports'
import { db, metadata, router, session } from '../services'
import { chooseEdition } from '../theme/choose-edition'
import type { Id } from '../wire'
import { connectSocket } from './connect-socket'

/**
 * Opens the home page after a sign-in or a change of role. If the user's data can't be loaded, the home page opens nevertheless and shows
 * the error.
 */
export async function enterApp(mobile: string, accountId: Id, chosen: LastLoginInfo) {
  db.setItem('QYR_BUSINESS_mobile', mobile)
  session.lastChoice.remember({ ...chosen, mobile })
  // An error is ignored, because the home page loads the user's roles again when it is pulled down.
  if (chosen.userId) await session.loadAccountUsers({ accountId, mobile }).catch(() => undefined)
  const user = await metadata.getUser().catch(metadata.getMuser)
  chooseEdition(user)
  await connectSocket()
  reportHomeOpening()
  await router.replaceAll({ name: 'dashboard' })
}
