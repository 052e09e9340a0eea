import type { BridgeRequest } from '@/core/bridge/records'
import type { Call, Handler } from '../web-requests/handlers'
import { noReply } from '../web-requests/handlers'
import { handlers, isEvent } from '../web-requests'
import { createLog } from '../log'
import { phone } from '../services'
import type { Container } from './container'
import type { PageScripts } from './page-scripts'
import { errCode, errMsg, makeErr, makeSuccess, type BridgeResult } from './results'

const log = createLog('container/bridge')

/** Whether a page belongs to an installed package. Only such pages may use the bridge. */
const isPackagePage = (address: string) => /^\/hybrid\/html\/[^/]+\//.test(address)

/** Creates the function that passes the page's requests to their handlers and sends the results back. */
export function createBridge(container: Container, page: PageScripts) {
  /**
   * Sends the page the response to the request `uid`. The response's data is "success" if a successful result contains none. After a
   * failure, the response has no data, and the error is only logged. `keepalive` tells the page that more responses to this request follow.
   */
  function callEvent(uid: string | undefined, result: BridgeResult, keepalive = false) {
    if (result.errCode === '0') {
      return page.sendMsgToMApp({ data: result.data || 'success', uid, event: 'event-call', keepalive })
    }
    log(uid, result.errCode, result.errMsg)
    page.sendMsgToMApp({ uid, event: 'event-call' })
  }

  const createCall = (uid?: string): Call => ({
    uid,
    container,
    succeed: (data, keepalive) => callEvent(uid, makeSuccess(data), keepalive),
    fail: error => callEvent(uid, makeErr(errCode(error as Error), errMsg(error as Error))),
  })

  /**
   * Passes the first message in `posts` to its handler, and sends the page the result or the failure, unless the handler responds itself.
   */
  async function handlePostMessage(posts: unknown[], pageAddress: string) {
    const request = posts[0] as (BridgeRequest & { action?: unknown }) | undefined
    if (!request) return
    if (!isPackagePage(pageAddress)) return log('refused a post of', pageAddress)
    if (request.action) return phone.dialogs.toast(String(request.action))
    const { event, uid, params } = request
    log(event, uid)
    if (!isEvent(event)) return phone.dialogs.alert(`Unknown Event: ${event}`)
    if (container.options.ignores.includes(event)) return
    const call = createCall(uid)
    try {
      const data = await (handlers[event] as Handler<typeof event>)(params as never, call)
      if (data !== noReply) call.succeed(data)
    } catch (error) {
      call.fail(error)
    }
  }

  return { handlePostMessage }
}
