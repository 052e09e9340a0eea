import type { LoginContent } from '@/core/records/sign-in'
import type { Reply } from '@/core/wire'
import { createBackend } from './backend'
import type { DemoSize } from './demo/demo-salon'
import { demoPeople } from './demo/people'
import { createMainServer } from './main-server'
import { take } from './salon/table'

const nowhere = { main: 'http://127.0.0.1:1', wecom: 'http://127.0.0.1:2', frame: 'http://127.0.0.1:3' }

export const [headOffice, owner, adviser, beautician, ofTwoMerchants] = take(demoPeople, 5)

/** Creates the API without a port, for tests. `ask` sends a request as an employee, `send` with any token or none. */
export async function openTestServer({ size = 'small' }: { size?: DemoSize } = {}) {
  const backend = await createBackend(60, size)
  const app = await createMainServer(backend, { origins: nowhere })

  /** Sends a request as the app does, for example to "GET /staff". Refusals are returned, too. */
  async function send<Content = unknown>(endpoint: string, { token, body }: { token?: string; body?: object } = {}) {
    const [method, path] = endpoint.split(' ') as ['GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE', string]
    const isPatch = method === 'PATCH'
    const response = await app.inject({
      method: isPatch ? 'POST' : method,
      url: `/api${path}${isPatch ? '?is_patch=1' : ''}`,
      headers: token ? { authorization: `Bearer ${token}` } : {},
      payload: body,
    })
    return { status: response.statusCode, headers: response.headers, ...response.json<Reply<Content>>() }
  }

  /** `choice` selects one of several merchants or roles. */
  async function signIn({ mobile, password }: { mobile: string; password: string }, choice = {}) {
    const reply = await send<LoginContent>('POST /login', { body: { mobile, password, sn: 'wecom', ...choice } })
    return { ...reply.content, token: reply.content.jwt.access_token }
  }

  /** Tokens by mobile number. Each user signs in only once, because a second sign-in could end the first. */
  const tokens = new Map<string, Promise<{ token: string }>>()
  async function ask<Content = unknown>(person: typeof owner, endpoint: string, body?: object) {
    if (!tokens.has(person.mobile)) tokens.set(person.mobile, signIn(person))
    const { token } = await tokens.get(person.mobile)!
    return send<Content>(endpoint, { token, body })
  }

  return { app, backend, send, signIn, ask }
}
