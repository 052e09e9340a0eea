import type { DataOf, EventName, ParamsOf } from '@/core/bridge/records'
import type { Container } from '../container/container'
import { testPhone } from '../phone-kit/test-phone'
import { provideShell } from '../services'
import { createBus } from '../bus'
import type { Call, Handler } from './handlers'
import { handlers } from './index'

/**
 * Creates the phone app without a page, for tests. `ask` sends an event, and resolves with what its handler returns or rejects with the
 * handler's error. Responses that a handler sends later are in `replies`.
 */
export function testEvents(phone = testPhone(), settings = {}) {
  const bus = createBus()
  provideShell({
    phone,
    bus,
    config: { appid: 'qyr_app_CRM', upgradeServerUrl: '', defaultShareUrl: 'https://quorvia.example/', ...settings },
  })
  const replies: { uid?: string; data?: unknown; keepalive?: boolean; error?: unknown }[] = []
  const createCall = (uid: string, container: Partial<Container> = {}): Call => ({
    uid,
    container: { h5Dir: 'dist', isInBackground: () => false, ...container } as Container,
    succeed: (data, keepalive) => void replies.push({ uid, data, ...(keepalive && { keepalive }) }),
    fail: error => void replies.push({ uid, error }),
  })
  return {
    phone,
    bus,
    replies,
    ask: async <Name extends EventName>(event: Name, params?: ParamsOf<Name>, uid = '1', container?: Partial<Container>) =>
      (await (handlers[event] as Handler<Name>)(params as ParamsOf<Name>, createCall(uid, container))) as DataOf<Name>,
  }
}
