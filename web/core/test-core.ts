import { onTestFinished, vi } from 'vitest'
import { createEnvironment } from './environment'
import type { Models } from './metadata/models'
import type { MetadataStore } from './metadata/store'
import { createMetadata } from './metadata/store'
import type { LoginContent } from './records/sign-in'
import { createRequestClient } from './request/client'
import { createSession, type Session } from './session/session'
import { createStorage } from './storage'

export interface SentCall {
  method: string
  path: string
  query: Record<string, string>
  headers: Record<string, string>
  body: any
}

interface Answer {
  status?: number
  body?: unknown
  headers?: Record<string, string>
}

/** Returns the response to a sign-in as an adviser. */
export const loginContent = (changes: Partial<LoginContent> = {}): LoginContent => ({
  jwt: { access_token: 'new', refresh_token: 'refresh-2', expires_in: 3600 },
  authority: {},
  merchantId: 12,
  id: 900,
  userId: 9,
  userName: '林晓',
  userNo: 'A9',
  shopId: 5,
  levels: [{ positionNo: 'FIRST', no: 'L1', name: '高级顾问', departmentNo: 'D1' }],
  ...changes,
})

interface CoreOptions {
  signedIn?: boolean
  isQYWX?: boolean
  /** The merchant's configuration, as if it had been loaded before. */
  models?: Models
}

/**
 * Creates the core services for a test, by default with a signed-in adviser. `serve` responds to their requests, which are added to `sent`.
 * `toasts` returns the texts of all toasts.
 */
export function startCore(
  serve: (call: SentCall) => Answer | Promise<Answer>,
  { signedIn = true, isQYWX = false, models = {} }: CoreOptions = {},
) {
  localStorage.clear()
  window.QUORVIA_SETTINGS = { serverHost: 'https://salon.test' }
  const sent: SentCall[] = []
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    const { pathname, searchParams } = new URL(address)
    const call: SentCall = {
      method: init.method!,
      path: pathname.replace('/api', ''),
      query: Object.fromEntries(searchParams),
      headers: init.headers as Record<string, string>,
      body: init.body ? JSON.parse(init.body as string) : undefined,
    }
    sent.push(call)
    const { status = 200, body = { code: 'SUCCESS', content: null }, headers } = await serve(call)
    return new Response(typeof body === 'string' ? body : JSON.stringify(body), { status, headers })
  })

  const db = createStorage()
  const monitor = { sendAppError: vi.fn(), warn: vi.fn() } as any
  const message = { showToast: vi.fn(), hideLoading: vi.fn(), showLoading: vi.fn() } as any
  message.error = (title: string) => message.showToast({ title })
  const wecom = { isQYWX, loginWithWeComUserId: vi.fn() } as any
  const theme = { version: 'qyr', requestVersion: '' } as any
  let page = 'dashboard'
  const go = vi.fn(async ({ name }: { name: string }) => void (page = name))
  const router = { replaceAll: go, getCurrentRoute: () => ({ name: page }) } as any
  const environment = createEnvironment({ db, monitor: () => monitor })

  if (signedIn) {
    db.setItem('qyr_business_token', 'old')
    db.setItem('qyr_business_refresh_token', 'refresh-1')
    db.setItem('qyr_business_mobile', '13800000009')
    const user = { id: 9, shopId: 5, managerRole: 'FIRST', status: 'NORMAL' }
    const versions = Object.fromEntries(Object.keys(models).map(model => [model, 1]))
    db.setItem('QYR_CRM_metadata', { merchantId: 12, user, metadata: models, lastMetaTs: versions, nowMetaTs: versions })
  }
  const request = createRequestClient({
    environment,
    theme,
    metadata: (): MetadataStore => metadata,
    session: (): Session => session,
  })
  const metadata = createMetadata({ db, environment, request, monitor })
  const session = createSession({ db, environment, message, metadata, request, router, wecom: () => wecom })
  // Prevents the store from saving after the end of the test, when there is no browser storage.
  onTestFinished(metadata.saveNow)
  const toasts = () => message.showToast.mock.calls.map(([{ title }]: [{ title: string }]) => title)
  return { db, environment, message, metadata, monitor, request, router, session, theme, wecom, sent, toasts }
}
