import { isRecord, parseJson } from './json'
import { isApp } from './phone/is-app'
import type { PermissionMap } from './records/sign-in'
import type { Session } from './session/session'
import { setting } from './settings'

/** The message with which the page around the app signs a user in. */
interface FrameSignIn {
  type: 'QYR_AUTH'
  token: string
  /** The permission map as JSON text, URI-encoded. */
  authority: string
  userId: number
}

const patience = 5000

/** Whether the app is shown inside another page. The phone app's own frame around it doesn't count. */
const isFramed = () => window.top !== window && !isApp()

function readPermissions(text: string) {
  try {
    const map = parseJson(decodeURIComponent(text))
    return isRecord(map) ? (map as PermissionMap) : undefined
  } catch {
    return undefined
  }
}

/**
 * Inside the frame of the configured page, waits a moment for that page to say who is signed in. A message from
 * anywhere else, or one that can't be read to its end, signs nobody in.
 */
export function awaitFrameSignIn({ startFramedSession }: Pick<Session, 'startFramedSession'>): Promise<void> {
  const parent = setting('frameParentOrigin')
  if (!parent || !isFramed()) return Promise.resolve()

  return new Promise(resolve => {
    const timer = setTimeout(stop, patience)
    window.addEventListener('message', take)

    function stop() {
      clearTimeout(timer)
      window.removeEventListener('message', take)
      resolve()
    }

    function take({ origin, data }: MessageEvent<Partial<FrameSignIn> | null>) {
      if (origin !== parent || data?.type !== 'QYR_AUTH' || !data.token) return
      const permissions = readPermissions(data.authority ?? '')
      const userId = Number(data.userId)
      if (!permissions || !userId) return
      startFramedSession(userId, data.token, permissions)
      stop()
    }
  })
}
