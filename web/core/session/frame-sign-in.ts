import { isRecord, parseJson } from '../json'
import { isApp } from '../phone/is-app'
import type { PermissionMap } from '../records/sign-in'
import type { Session } from './session'
import { setting } from '../settings'

/** Message with which the website around the app signs a user in. */
interface FrameSignIn {
  type: 'QYR_AUTH'
  token: string
  /** The user's permissions as URI-encoded JSON text. */
  authority: string
  userId: number
}

const maxWait = 5000

const isFramed = () => window.top !== window && !isApp()

function readPermissions(text: string): PermissionMap | undefined {
  try {
    const map = parseJson(decodeURIComponent(text))
    return isRecord(map) ? (map as PermissionMap) : undefined
  } catch {
    return undefined
  }
}

/**
 * Waits until the website around the app signs a user in, and starts the session. If this doesn't happen within five seconds, resolves
 * anyway and ignores later sign-ins.
 */
export function awaitFrameSignIn({ startFramedSession }: Pick<Session, 'startFramedSession'>): Promise<void> {
  const parent = setting('frameParentOrigin')
  if (!parent || !isFramed()) return Promise.resolve()

  return new Promise(resolve => {
    const timer = setTimeout(stop, maxWait)
    window.addEventListener('message', handleMessage)

    function stop() {
      clearTimeout(timer)
      window.removeEventListener('message', handleMessage)
      resolve()
    }

    function handleMessage({ origin, data }: MessageEvent<Partial<FrameSignIn> | null>) {
      if (origin !== parent || data?.type !== 'QYR_AUTH' || !data.token) return
      const permissions = readPermissions(data.authority ?? '')
      const userId = Number(data.userId)
      if (!permissions || !userId) return
      startFramedSession(userId, data.token, permissions)
      stop()
    }
  })
}
