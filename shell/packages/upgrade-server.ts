import { errMsg } from '../container/results'
import { createLog } from '../log'
import { config, phone } from '../services'
import { StartError, UpdateCheckError } from './start-errors'

const log = createLog('packages/upgrade-server')

/** Response of the upgrade server. Code 0: a newer package exists; 1: there is none. */
interface VersionAnswer {
  code: number | string
  content?: { url?: string }
}

const isLoopback = (url: string) => /^https?:\/\/(localhost|127(\.\d+){3}|\[::1\])(:\d+)?(\/|$)/.test(url)

/** Whether both the URL and the upgrade server are on this machine. Only then is an insecure URL allowed. */
export const isOwnMachine = (url: string) => isLoopback(url) && isLoopback(config.upgradeServerUrl)

const isSafe = (url: unknown): url is string => typeof url === 'string' && (url.startsWith('https://') || isOwnMachine(url))

/** Returns the URL of a package that is newer than `version`, or `undefined` if there is none. An empty version asks for any package. */
export async function requestUpdateUrl(appId: string, version: string) {
  const url = `${config.upgradeServerUrl.replace(/\/+$/, '')}/getAppVersion`
  const answer = await phone.network.request({ method: 'POST', url, body: { version, id: appId } }).catch((reason: unknown) => {
    throw new UpdateCheckError('网络连接似乎有点问题，请检查网络后重启应用', reason, '网络连接错误')
  })
  const { code, content } = (answer.body ?? {}) as Partial<VersionAnswer>
  if (answer.status === 200 && `${code}` === '0' && isSafe(content?.url)) return content.url
  if (answer.status === 200 && `${code}` === '1') return undefined
  const reason = answer.status === 200 ? `检查更新失败<${code}>` : `更新服务器连接失败<${answer.status}>`
  if (!config.autoRestartTimes) throw new UpdateCheckError('服务器更新失败', reason)
  throw new UpdateCheckError(`似乎有点问题，请尝试重启应用<${reason}>`, reason, '应用错误')
}

/** Loads the theme. Returns `undefined` if no theme server is set or it doesn't respond. Throws if the response is an error or empty. */
export async function requestTheme() {
  if (!config.themeUrl) return
  const response = await phone.network
    .request({ method: 'GET', url: config.themeUrl })
    .catch((reason: unknown) => log('no response from the theme server', errMsg(reason as Error)))
  if (response && (response.status !== 200 || !response.body)) throw new StartError('服务器配置获取失败', `${response.status}`)
  return response?.body as Record<string, unknown> | undefined
}
