import { isRecord, parseJson } from './json'
import type { Monitor } from './monitor/monitor'
import { isApp } from './phone/is-app'
import { number, shape } from './request/shape'
import { toSecureOrigin, setting } from './settings'
import type { StorageWrapper } from './storage'

const prefixes = ['', '/staging', '/prestg', '/test', '/prestg2']
const firstTestEnvironment = 2

/** Maximum time in milliseconds that signing in waits for the phone's push token. */
const tokenTimeout = 5000

interface Needs {
  db: StorageWrapper
  monitor: () => Monitor
}

export function createEnvironment({ db, monitor }: Needs) {
  db.keepOnSignOut('qyr_bmp_env')
  const storedIndex = () => db.getItem('qyr_bmp_env', shape({ env: number }))?.env || 0

  let env: number | string = storedIndex()
  let pushToken = ''

  const index = () => Number(env)
  const server = () => toSecureOrigin(setting('serverHost'))
  const isTest = () => index() >= firstTestEnvironment && index() < prefixes.length

  async function askPhoneForToken() {
    const plugin = navigator.appplugin
    const deviceId = window.device?.uuid || 'not uuid'
    if (!plugin) return deviceId
    const answer = await new Promise<unknown>((resolve, reject) => {
      plugin.appMetadata(resolve, reject)
      setTimeout(() => reject(new Error('appMetadata timed out')), tokenTimeout)
    })
    const metadata = typeof answer === 'string' ? parseJson(answer) : answer
    if (metadata === undefined) throw new Error('Parse json error')
    const { token } = isRecord(metadata) ? metadata : {}
    if (token) return String(token)
    monitor().warn('appMetadata resp:', JSON.stringify({ ...(metadata as object), uuid: deviceId }))
    return deviceId
  }

  return {
    get env() {
      return env
    },
    getEnvFunc: index,
    /** `lifetime` is in seconds; 0 means that the change is permanent. */
    setEnvFunc(next: number | string, lifetime?: number) {
      env = next
      db.setItem('qyr_bmp_env', { env: next }, lifetime)
    },

    get baseURL() {
      return `${server()}${prefixes[index()] ?? ''}/api`
    },
    get h5BaseURL() {
      const prefix = prefixes[index()]
      return prefix === undefined ? `${server()}/` : `${server()}${prefix}/h5/#/`
    },
    /** Base address of pictures. It ends with a slash. */
    get sourceUrl() {
      return `${toSecureOrigin(setting(isTest() ? 'testImageHost' : 'imageHost'))}/`
    },

    /** Sets the push token that `getPushToken` returns. Doesn't send the token to the server. */
    setPushToken(token: string) {
      pushToken = token
    },
    /**
     * Returns the phone's push token, or the device's id if there is none. Rejects if the phone app doesn't respond. Outside the phone app,
     * returns "wecom".
     */
    async getPushToken() {
      try {
        pushToken ||= isApp() ? await askPhoneForToken() : 'wecom'
        return pushToken
      } catch (error) {
        monitor().sendAppError(error, 'getPushToken')
        throw error
      }
    },
  }
}

export type Environment = ReturnType<typeof createEnvironment>
