import type { BridgeRequest } from '@/core/bridge/records'
import type { Call, Handler } from '../events/handlers'
import { noReply } from '../events/handlers'
import { handlers, isEvent } from '../events'
import { logOf } from '../log'
import { phone } from '../services'
import type { Container } from './container'
import type { PageScripts } from './page-scripts'
import { errCode, errMsg, makeErr, makeSuccess, type BridgeResult } from './results'

const log = logOf('container/bridge')

/** Whatever else the web view may come to show, only the pages of an installed package are served. */
const isPackagePage = (address: string) => /^\/hybrid\/html\/[^/]+\//.test(address)

/** Takes the page's requests to their handlers and the outcomes back to the page. */
export function createBridge(container: Container, page: PageScripts) {
  function callEvent(uid: string | undefined, result: BridgeResult, keepalive = false) {
    if (result.errCode === '0') {
      return page.sendMsgToMApp({ data: result.data || 'success', uid, event: 'event-call', keepalive })
    }
    log(uid, result.errCode, result.errMsg)
    page.sendMsgToMApp({ uid, event: 'event-call' })
  }

  const callOf = (uid?: string): Call => ({
    uid,
    container,
    succeed: (data, keepalive) => callEvent(uid, makeSuccess(data), keepalive),
    fail: error => callEvent(uid, makeErr(errCode(error as Error), errMsg(error as Error))),
  })

  /** One post of a page: its data as a list, of which the first element counts. */
  async function handlePostMessage(posts: unknown[], from: string) {
    const request = posts[0] as (BridgeRequest & { action?: unknown }) | undefined
    if (!request) return
    if (!isPackagePage(from)) return log('refused a post of', from)
    if (request.action) return phone.dialogs.toast(String(request.action))
    const { event, uid, params } = request
    log(event, uid)
    if (!isEvent(event)) return phone.dialogs.alert(`Unknown Event: ${event}`)
    if (container.options.ignores.includes(event)) return
    const call = callOf(uid)
    try {
      const data = await (handlers[event] as Handler<typeof event>)(params as never, call)
      if (data !== noReply) call.succeed(data)
    } catch (error) {
      call.fail(error)
    }
  }

  return { handlePostMessage }
}
