import type { DataOf, EventName, ParamsOf } from '@/core/bridge/records'
import type { Container } from '../container/container'
import { testPhone } from '../phone-kit/test-phone'
import { provideShell } from '../services'
import { createBus } from '../bus'
import type { Call, Handler } from './handlers'
import { handlers } from './index'

/** A shell that serves events without a page: `ask` answers with what the page would get, or rejects. */
export function testEvents(phone = testPhone(), settings = {}) {
  const bus = createBus()
  provideShell({ phone, bus, config: { appid: 'qyr_app_CRM', upgradeServerUrl: '', defaultShareUrl: 'https://quorvia.example/', ...settings } })
  /** What handlers that answer by themselves have answered, in order. */
  const replies: { uid?: string; data?: unknown; keepalive?: boolean; error?: unknown }[] = []
  const callOf = (uid: string, container: Partial<Container> = {}): Call => ({
    uid,
    container: { h5Dir: 'dist', ...container } as Container,
    succeed: (data, keepalive) => void replies.push({ uid, data, ...(keepalive && { keepalive }) }),
    fail: error => void replies.push({ uid, error }),
  })
  return {
    phone,
    bus,
    replies,
    ask: async <Name extends EventName>(event: Name, params?: ParamsOf<Name>, uid = '1', container?: Partial<Container>) =>
      (await (handlers[event] as Handler<Name>)(params as ParamsOf<Name>, callOf(uid, container))) as DataOf<Name>,
  }
}
