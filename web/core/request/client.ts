import type { Environment } from '../environment'
import { dropNulls, isRecord, parseJson } from '../json'
import type { MetadataStore } from '../metadata/store'
import { cleanCopy } from '../monitor/clean'
import type { Session } from '../session/session'
import type { ThemeService } from '../theme/theme'
import type { Id, Reply } from '../wire'
import {
  cancelled, duplicate, errorCodeMessages, noAnswer, sessionOver, timedOut, type RequestFailure,
} from './failure'

/** Options that change how a request is authenticated and sent. */
export interface RequestFlags {
  /** Sends neither the user's token nor their role. */
  not_token?: boolean
  noToken?: boolean
  /** Sends the request without a token if nobody is signed in, instead of ending the session. */
  noAuth?: boolean
  /** Doesn't send the user's role, by which the server limits the data it returns. */
  not_managerRole?: boolean
  /** Ends the session if the server rejects the token, instead of renewing it. */
  not_auth?: boolean
  /** The same inside WeCom, for the requests of the sign-in itself. */
  qywx_not_intercept?: boolean
  /** Rejects the request while another one with the same address and method is running. */
  mutex?: boolean
  /** How long that lasts after the request has ended, in milliseconds. */
  mutexTime?: number
  /** Set if the address contains the id of another merchant: the current merchant's headers aren't sent. */
  userMerchantId?: number | string
}

export interface RequestOptions extends RequestFlags {
  /** A path on the server; `{merchantId}` is replaced by the current merchant's id. */
  url: string
  method?: string
  /** The query, as a record or JSON text. */
  params?: object | string
  /** The body, as a record, a list, a form or JSON text. */
  data?: unknown
  headers?: Record<string, string>
  /** In milliseconds. */
  timeout?: number
  /** Cancels the request. */
  signal?: AbortSignal
}

interface Dependencies {
  environment: Environment
  theme: ThemeService
  metadata: () => MetadataStore
  session: () => Session
}

type Fields = Record<string, unknown>

/** A request with everything but the token and the role. */
interface PreparedRequest {
  options: RequestOptions
  /** The user who was signed in when it was made. */
  userId?: Id
  method: string
  url: string
  query: Fields
  body: unknown
  headers: Fields
}

interface ReceivedResponse {
  response: Response
  text: string
}

const defaultTimeout = 20_000

const fromJson = (value: unknown) => (typeof value === 'string' ? (parseJson(value) ?? value) : value)

/** Writes lists as "1,2,3" and leaves out fields without a value. */
function toQueryString(fields: Fields) {
  const present = Object.entries(fields).filter(([, value]) => value !== undefined && value !== null)
  return new URLSearchParams(
    present.map(([name, value]) => [name, isRecord(value) ? JSON.stringify(value) : String(value)]),
  ).toString()
}

/** Adds the role to a record; a list or a form is sent as it is. */
function toBody(data: unknown, role?: Fields) {
  if (data instanceof FormData || (data === undefined && !role)) return data
  return JSON.stringify(Array.isArray(data) ? data : { ...(data as Fields | undefined), ...role })
}

const toHeaders = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).flatMap(([name, value]) => (value == null ? [] : [[name, String(value)]])))

const errorCodeOf = ({ data }: RequestFailure) => (isRecord(data) ? String(data.code) : '')

/**
 * Creates the function that sends every request to the merchant's server. It resolves with the server's reply, whatever
 * its code, and otherwise rejects with a `RequestFailure`. It displays nothing: the caller does.
 */
export function createRequestClient({ environment, theme, metadata, session }: Dependencies) {
  const locked = new Set<string>()

  async function request<Content = unknown>(options: RequestOptions): Promise<Reply<Content>> {
    const prepared = prepareRequest(options)
    const release = lock(prepared)
    if (!release) throw duplicate
    try {
      return (await send(prepared)) as Reply<Content>
    } finally {
      release()
    }
  }

  function prepareRequest(options: RequestOptions): PreparedRequest {
    const method = (options.method ?? 'GET').toUpperCase()
    const isPatch = method === 'PATCH'
    const isScoped = !options.userMerchantId
    const merchantId = metadata().getMerchantId()
    const { id: userId, shopId } = metadata().getMuser()
    const base = environment.baseURL
    const path = isScoped ? options.url.replace(/\{merchantId\}/gi, String(merchantId)) : options.url
    return {
      options,
      userId,
      // The server's gateway blocks PATCH.
      method: isPatch ? 'POST' : method,
      url: path.startsWith(`${base}/`) ? path : `${base}/${path.replace(/^\//, '')}`,
      query: { ...(fromJson(options.params) as Fields), ...(isPatch && { is_patch: 1 }) },
      body: fromJson(options.data),
      headers: {
        ...options.headers,
        zoneId: metadata().getZoneId(),
        lang: 'zh_CN',
        ...(isScoped && { merchantId: merchantId || undefined, shopId, userId }),
        currVersion: __BUILD_VERSION__,
        channelType: channelType(),
      },
    }
  }

  /** The edition's name on the server; empty for the product's own edition. */
  function channelType() {
    if (!theme.version || theme.version === 'qyr') return ''
    const name = theme.requestVersion || theme.version
    return name === 'qyrycb' ? 'qyr' : name
  }

  /** Returns the function that allows the next request, or `undefined` if the same request is running. */
  function lock({ options, method, url }: PreparedRequest) {
    if (!options.mutex) return () => {}
    const key = `${url}@${method}`
    if (locked.has(key)) return undefined
    locked.add(key)
    return () => void setTimeout(() => locked.delete(key), Number(options.mutexTime) || 0)
  }

  async function send(request: PreparedRequest, wasRenewed = false): Promise<Reply> {
    const { options } = request
    const isAnonymous = options.not_token || options.noToken
    // No `await` if the token is stored: the request of a page that is being built would otherwise wait until it is drawn.
    const tokenToSend = isAnonymous ? '' : session().tokenToSend()
    const token = typeof tokenToSend === 'string' ? tokenToSend : await tokenToSend
    // A shop's phone is shared: nothing one user started may be sent as the next one.
    if (!isAnonymous && metadata().isSignedOutElsewhere()) {
      location.reload()
      throw sessionOver
    }
    if (!token && !isAnonymous && !options.noAuth) {
      session().endSession('')
      throw sessionOver
    }
    if (!isAnonymous && request.userId && request.userId !== metadata().getMuser().id) throw sessionOver
    const me = metadata().getMuser()
    const role = token && !options.not_managerRole && { dataRole: (me.status ? me : await metadata().getUser()).managerRole ?? '' }

    const received = await transmit(request, token, role || {})
    if (received.response.ok) return readReply(received)
    const failure = describeFailure(request, received)
    if (received.response.status === 401 && !isAnonymous) return handleUnauthorized(request, token, failure, wasRenewed)
    throw failure
  }

  async function transmit(request: PreparedRequest, token: string, role: Fields): Promise<ReceivedResponse> {
    const { method, options, url } = request
    const hasRoleInQuery = method === 'GET' || method === 'DELETE'
    const query = toQueryString(hasRoleInQuery ? { ...request.query, ...role } : request.query)
    const body = method === 'GET' ? undefined : toBody(request.body, hasRoleInQuery ? undefined : role)

    const controller = new AbortController()
    const abort = () => controller.abort()
    const timer = setTimeout(abort, options.timeout ?? defaultTimeout)
    options.signal?.addEventListener('abort', abort)
    try {
      options.signal?.throwIfAborted()
      const response = await fetch(query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url, {
        method,
        headers: toHeaders({
          ...request.headers,
          ...(typeof body === 'string' && { 'Content-Type': 'application/json' }),
          ...(token && { Authorization: `Bearer ${token}` }),
        }),
        body,
        signal: controller.signal,
      })
      return { response, text: await response.text() }
    } catch {
      if (options.signal?.aborted) throw cancelled
      throw controller.signal.aborted ? timedOut : noAnswer
    } finally {
      clearTimeout(timer)
    }
  }

  function readReply({ response, text }: ReceivedResponse): Reply {
    const serverTime = Date.parse(response.headers.get('date') ?? '')
    if (serverTime) metadata().setTs(serverTime)
    if (!text) return {} as Reply
    const reply = parseJson<Reply>(text)
    // Public Wi-Fi answers every request with its own sign-in page.
    if (!isRecord(reply)) throw noAnswer
    dropNulls(reply)
    if (reply.metaTs) metadata().setNowMetaTs(reply.metaTs)
    return reply
  }

  /** Repeats a request with a new token, once. If there is none, the session ends. */
  async function handleUnauthorized(
    request: PreparedRequest, rejectedToken: string, failure: RequestFailure, wasRenewed: boolean,
  ): Promise<Reply> {
    const { options } = request
    // Another request may have renewed the token in the meantime.
    const storedToken = session().token()
    if (storedToken && storedToken !== rejectedToken) return send(request, wasRenewed)

    const isFinal = wasRenewed || options.not_auth || options.qywx_not_intercept || !session().canRenew(errorCodeOf(failure))
    if (isFinal) session().endSession(failure.message)
    else if (await session().renew(rejectedToken)) return send(request, true)
    throw { ...failure, code: sessionOver.code }
  }

  function describeFailure({ options }: PreparedRequest, { response, text }: ReceivedResponse): RequestFailure {
    const data = parseJson(text) ?? text
    const { status, statusText } = response
    const { message, code } = isRecord(data) ? data : {}
    const refusal = String(message || errorCodeMessages[String(code)] || errorCodeMessages.UNAUTHORIZED)
    return {
      data,
      config: cleanCopy(options),
      header: Object.fromEntries(response.headers),
      status,
      errMsg: statusText,
      message: status === 401 ? refusal : status >= 500 ? '当前网络异常' : '当前网络异常！',
    }
  }

  return request
}

export type RequestClient = ReturnType<typeof createRequestClient>
