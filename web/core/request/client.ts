import { topPage } from '@/runtime/stack'
import type { Environment } from '../environment'
import { setServerTime } from '../format/clock'
import { dropNulls, isRecord, parseJson } from '../json'
import type { MetadataStore } from '../metadata/store'
import { copyWithoutSecrets } from '../monitor/remove-secrets'
import type { Session } from '../session/session'
import type { ThemeService } from '../theme/theme'
import type { Id, Reply } from '../wire'
import { cancelled, duplicate, errorCodeMessages, explainAsEarlier, noAnswer, sessionOver, timedOut, type RequestFailure } from './failure'
import { confirmRequestIds, sendOnce } from './send-once'

export interface RequestFlags {
  /** Sends the request without the user's token and role. */
  not_token?: boolean
  /** Sends the request even if nobody is signed in. By default, the sign-in page opens instead. */
  noAuth?: boolean
  /** Sends the request without the user's role. The server limits the returned data by the role. */
  not_managerRole?: boolean
  /** Ends the session if the server rejects the token, instead of getting a new token. */
  not_auth?: boolean
  /** Same effect as `not_auth`. The requests for signing in through WeCom set both. */
  qywx_not_intercept?: boolean
  /** Rejects the request if a request with the same method and address is still running. */
  mutex?: boolean
  /** Time in milliseconds for which `mutex` still rejects requests after the first request has ended. */
  mutexTime?: number
  /**
   * Set if the request replaces a stored record or list by a changed copy. If the response is lost, the request is only repeated for a few
   * seconds, because later it could undo a colleague's change.
   */
  isReplacement?: true
  /** Id of another merchant whose data is requested. The headers with the current merchant and user aren't sent. */
  userMerchantId?: number | string
}

export interface RequestOptions extends RequestFlags {
  /** Path on the server. `{merchantId}` is replaced with the current merchant's id. */
  url: string
  method?: string
  /** The query, as a record or as JSON text. */
  params?: object | string
  /** The body: a record, list, form or JSON text. */
  data?: unknown
  /** Id of a change, by which the server recognises repeated requests (`createRequestId`). */
  requestId?: string
  /** The subject that the request changes. If it is set, the request is sent again until there is an answer (`sendOnce`). */
  subject?: string
  headers?: Record<string, string>
  /** Timeout in milliseconds. */
  timeout?: number
  /** Parses the reply, which is JSON text. Needed for replies that are so large that the page would freeze meanwhile. */
  parse?: (body: Blob) => Promise<unknown>
  signal?: AbortSignal
}

interface Dependencies {
  environment: Environment
  theme: ThemeService
  metadata: () => MetadataStore
  session: () => Session
}

type Fields = Record<string, unknown>

/** A request that is complete except for the user's token and role. */
interface PreparedRequest {
  options: RequestOptions
  /** Id of the user who was signed in when the request was made. */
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
  /** The reply, if it was parsed by the request's own `parse` function. */
  parsed?: unknown
}

const defaultTimeout = 20_000

const fromJson = (value: unknown) => (typeof value === 'string' ? (parseJson(value) ?? value) : value)

function toQueryString(fields: Fields) {
  const present = Object.entries(fields).filter(([, value]) => value !== undefined && value !== null)
  return new URLSearchParams(present.map(([name, value]) => [name, isRecord(value) ? JSON.stringify(value) : String(value)])).toString()
}

function toBody(data: unknown, role?: Fields) {
  if (data instanceof FormData || (data === undefined && !role)) return data
  return JSON.stringify(Array.isArray(data) ? data : { ...(data as Fields | undefined), ...role })
}

const toHeaders = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).flatMap(([name, value]) => (value == null ? [] : [[name, String(value)]])))

/**
 * Returns a text that identifies the record that a request changes: its address and the ids in its body. `undefined` if the request creates
 * a record.
 */
function findChangedRecord({ options, url, body }: PreparedRequest) {
  if (/GET|POST/.test(options.method ?? 'GET') && !/\/\d+$/.test(url)) return undefined
  const ids = Object.entries(body ?? {}).filter(([name]) => /ids?$/i.test(name))
  return url + JSON.stringify(ids)
}

const errorCodeOf = ({ data }: RequestFailure) => (isRecord(data) ? String(data.code) : '')

/**
 * Reads the text of a response piece by piece, because `text()` freezes the page for half a second if a phone has received some megabytes.
 */
async function readText({ body }: Response) {
  if (!body) return ''
  const reader = body.getReader()
  const decoder = new TextDecoder()
  let text = ''
  for (;;) {
    const { done, value } = await reader.read()
    if (done) return text + decoder.decode()
    text += decoder.decode(value, { stream: true })
  }
}

/**
 * Creates the function that sends all requests to the merchant server. It resolves with the server's reply, even if
 * that contains an error code, and rejects with a `RequestFailure` if there is no valid reply. It doesn't show errors.
 */
export function createRequestClient({ environment, theme, metadata, session }: Dependencies) {
  const locked = new Set<string>()

  /**
   * Sends a request, and resolves with the reply even if its `code` is an error. If the user has to sign in again, opens the sign-in page
   * and rejects with an error for which `isCancelled` is true, so that callers show no message.
   */
  async function request<Content = unknown>(options: RequestOptions): Promise<Reply<Content>> {
    const prepared = prepareRequest(options)
    const release = lock(prepared)
    if (!release) throw duplicate
    const { subject, isReplacement } = options
    const page = topPage()
    const isPageLeft = () => !!page && page !== topPage()
    try {
      const attempt = () => send(prepared)
      const reply = await (subject ? sendOnce({ subject, record: findChangedRecord(prepared), isReplacement }, attempt) : attempt())
      return (subject && reply.code !== 'SUCCESS' && isPageLeft() ? explainAsEarlier(reply) : reply) as Reply<Content>
    } catch (reason) {
      throw subject && isPageLeft() ? explainAsEarlier(reason as RequestFailure) : reason
    } finally {
      release()
    }
  }

  /**
   * Determines the address, query, body and headers of a request before anything is awaited, so that they belong to the user who has made
   * the request.
   */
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
      // PATCH requests are sent as POST, because the server's gateway blocks PATCH.
      method: isPatch ? 'POST' : method,
      url: path.startsWith(`${base}/`) ? path : `${base}/${path.replace(/^\//, '')}`,
      query: { requestId: options.requestId, ...(fromJson(options.params) as Fields), ...(isPatch && { is_patch: 1 }) },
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

  /** Returns the server's name for the app's edition. It is empty for Quorvia itself. */
  function channelType() {
    if (!theme.version || theme.version === 'qyr') return ''
    const name = theme.requestVersion || theme.version
    return name === 'qyrycb' ? 'qyr' : name
  }

  function lock({ options, method, url }: PreparedRequest) {
    if (!options.mutex) return () => {}
    const key = `${url}@${method}`
    if (locked.has(key)) return undefined
    locked.add(key)
    return () => void setTimeout(() => locked.delete(key), Number(options.mutexTime) || 0)
  }

  /** Sends a request with the user's token and role. If the server rejects the token, gets a new token and sends the request again. */
  async function send(request: PreparedRequest, wasRenewed = false): Promise<Reply> {
    const { options } = request
    const isAnonymous = options.not_token
    // Only waits if the token has to be renewed. An unnecessary `await` would delay the request until the browser has drawn the
    // page.
    const tokenToSend = isAnonymous ? '' : session().tokenToSend()
    const token = typeof tokenToSend === 'string' ? tokenToSend : await tokenToSend
    // Employees share phones. A request that one user has made must not be sent as the next user.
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

  /** Sends a request and loads the response, whatever its status. */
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
      if (options.parse && response.ok) return { response, text: '', parsed: await options.parse(await response.blob()) }
      return { response, text: await readText(response) }
    } catch {
      if (options.signal?.aborted) throw cancelled
      throw controller.signal.aborted ? timedOut : noAnswer
    } finally {
      clearTimeout(timer)
    }
  }

  /** Parses a reply and removes its `null` values. Also stores the server's time and other information that any reply can contain. */
  function readReply({ response, text, parsed }: ReceivedResponse): Reply {
    const serverTime = Date.parse(response.headers.get('date') ?? '')
    if (serverTime) setServerTime(serverTime)
    if (!text && !parsed) return {} as Reply
    const reply = parsed ? (parsed as Reply) : parseJson<Reply>(text)
    // Public Wi-Fi networks respond to requests with their own sign-in page.
    if (!isRecord(reply)) throw noAnswer
    if (text.includes('null')) dropNulls(reply)
    if (reply.requestId) confirmRequestIds(true)
    if (reply.metaTs) metadata().setNowMetaTs(reply.metaTs)
    return reply
  }

  /**
   * Sends the request again with a new token. If the server refuses to issue one, or rejects the new token, too, the session ends. If the
   * renewal fails for another reason, such as a lost connection, only the request fails.
   */
  async function handleUnauthorized(
    request: PreparedRequest,
    rejectedToken: string,
    failure: RequestFailure,
    wasRenewed: boolean,
  ): Promise<Reply> {
    const { options } = request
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
      config: copyWithoutSecrets(options),
      header: Object.fromEntries(response.headers),
      status,
      errMsg: statusText,
      message: status === 401 ? refusal : status >= 500 ? '当前网络异常' : '当前网络异常！',
    }
  }

  return request
}

export type RequestClient = ReturnType<typeof createRequestClient>
