import { errMsg } from '../container/results'
import { logOf } from '../log'
import { config, phone } from '../services'
import { CheckFailed, Fatal } from './failures'

const log = logOf('packages/upgrade-server')

/** The upgrade server's answer. 0: there is a newer package; 1: there is none. */
export interface VersionAnswer {
  code: number | string
  content?: { url?: string }
}

const isLoopback = (url: string) => /^https?:\/\/(localhost|127(\.\d+){3}|\[::1\])(:\d+)?(\/|$)/.test(url)

/** Only an upgrade server on this very machine may send its phones to this machine. */
export const isOwnMachine = (url: string) => isLoopback(url) && isLoopback(config.upgradeServerUrl)

const isSafe = (url: unknown): url is string => typeof url === 'string' && (url.startsWith('https://') || isOwnMachine(url))

/** Asks for a package newer than this version, or for the first one where it is empty; answers with its address, if any. */
export async function askForUpdate(id: string, version: string) {
  const url = `${config.upgradeServerUrl.replace(/\/+$/, '')}/getAppVersion`
  const answer = await phone.network.request({ method: 'POST', url, body: { version, id } }).catch((reason: unknown) => {
    throw new CheckFailed('网络连接似乎有点问题，请检查网络后重启应用', reason, '网络连接错误')
  })
  const { code, content } = (answer.body ?? {}) as Partial<VersionAnswer>
  if (answer.status === 200 && `${code}` === '0' && isSafe(content?.url)) return content.url
  if (answer.status === 200 && `${code}` === '1') return undefined
  const reason = answer.status === 200 ? `检查更新失败<${code}>` : `更新服务器连接失败<${answer.status}>`
  if (!config.autoRestartTimes) throw new CheckFailed('服务器更新失败', reason)
  throw new CheckFailed(`似乎有点问题，请尝试重启应用<${reason}>`, reason, '应用错误')
}

/** What the installation's theme server says; nothing when it doesn't answer or there is none. */
export async function askForTheme() {
  if (!config.themeUrl) return
  const answer = await phone.network.request({ method: 'GET', url: config.themeUrl })
    .catch((reason: unknown) => log('no answer about the theme', errMsg(reason as Error)))
  if (answer && (answer.status !== 200 || !answer.body)) throw new Fatal('服务器配置获取失败', `${answer.status}`)
  return answer?.body as Record<string, unknown> | undefined
}
