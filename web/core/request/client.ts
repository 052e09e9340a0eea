import type { Environment } from '../environment'
import { dropNulls, isRecord, parseJson } from '../json'
import type { MessageService } from '../message'
import type { MetadataStore } from '../metadata/store'
import { cleanCopy } from '../monitor/clean'
import type { Session } from '../session/session'
import type { ThemeService } from '../theme/theme'
import type { Id, Reply } from '../wire'
import {
  alreadyOut, calledBack, errorCodeMessages, noAnswer, notSignedIn, tooLate, type RequestFailure,
} from './failure'

/** What makes a call different from others. */
export interface RequestFlags {
  /** Goes without the person's token and role. */
  not_token?: boolean
  noToken?: boolean
  /** Goes without a token when nobody is signed in, instead of ending the session. */
  noAuth?: boolean
  /** Goes without the person's role, which limits what data she gets. */
  not_managerRole?: boolean
  /** When the server refuses its token, the session ends; no new token is asked for. */
  not_auth?: boolean
  /** The same inside WeCom, for the calls that sign in there. */
  qywx_not_intercept?: boolean
  /** Is not sent while another call with the same address and method is out. */
  mutex?: boolean
  /** How long that still holds after the call has ended, in milliseconds. */
  mutexTime?: number
  /** Belongs to another merchant, whose id stands in the address already. */
  userMerchantId?: number | string
}

export interface RequestOptions extends RequestFlags {
  /** A path on the server, in which `{merchantId}` stands for the current merchant. */
  url: string
  method?: string
  /** The query, as a record or its JSON text. */
  params?: object | string
  /** The body, as a record, a list, a form or JSON text. */
  data?: unknown
  headers?: Record<string, string>
  /** In milliseconds. */
  timeout?: number
  /** Calls the request back while it is out; it then fails without a word to the person. */
  signal?: AbortSignal
  /** The call changes nothing, so a page may go on without its answer. GET calls do so unless they say otherwise. */
  reads?: boolean
}

interface Needs {
  environment: Environment
  message: MessageService
  theme: ThemeService
  metadata: () => MetadataStore
  session: () => Session
}

type Fields = Record<string, unknown>

/** A call ready to be sent, but for the token and the role. */
interface PreparedCall {
  options: RequestOptions
  /** Who makes it. */
  userId?: Id
  method: string
  url: string
  query: Fields
  body: unknown
  headers: Fields
}

interface Answer {
  response: Response
  text: string
}

const patience = 20_000

const fromJson = (value: unknown) => (typeof value === 'string' ? (parseJson(value) ?? value) : value)

/** Lists travel as "1,2,3"; fields without a value don't travel. */
function queryText(fields: Fields) {
  const given = Object.entries(fields).filter(([, value]) => value !== undefined && value !== null)
  return new URLSearchParams(
    given.map(([name, value]) => [name, isRecord(value) ? JSON.stringify(value) : String(value)]),
  ).toString()
}

/** The body as it travels. The role joins a record; a list or a form stays as it is. */
function bodyOf(given: unknown, role?: Fields) {
  if (given instanceof FormData || (given === undefined && !role)) return given
  return JSON.stringify(Array.isArray(given) ? given : { ...(given as Fields | undefined), ...role })
}

const texts = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).flatMap(([name, value]) => (value == null ? [] : [[name, String(value)]])))

/** The one way to the merchant's server: every call of every page goes through the function this makes. */
export function createRequestClient({ environment, message, theme, metadata, session }: Needs) {
  const locked = new Set<string>()

  async function request<Content = unknown>(options: RequestOptions): Promise<Reply<Content>> {
    const call = prepareRequest(options)
    const release = lock(call)
    if (!release) return refuse(options, alreadyOut)
    try {
      return (await send(call)) as Reply<Content>
    } finally {
      release()
    }
  }

  function prepareRequest(options: RequestOptions): PreparedCall {
    const method = (options.method ?? 'GET').toUpperCase()
    const isPatch = method === 'PATCH'
    const scoped = !options.userMerchantId
    const merchantId = metadata().getMerchantId()
    const { id: userId, shopId } = metadata().getMuser()
    const base = environment.baseURL
    const path = scoped ? options.url.replace(/\{merchantId\}/gi, String(merchantId)) : options.url
    return {
      options,
      userId,
      // The server's gateway lets no PATCH through.
      method: isPatch ? 'POST' : method,
      url: path.startsWith(`${base}/`) ? path : `${base}/${path.replace(/^\//, '')}`,
      query: { ...(fromJson(options.params) as Fields), ...(isPatch && { is_patch: 1 }) },
      body: fromJson(options.data),
      headers: {
        ...options.headers,
        zoneId: metadata().getZoneId(),
        lang: 'zh_CN',
        ...(scoped && { merchantId: merchantId || undefined, shopId, userId }),
        currVersion: __BUILD_VERSION__,
        channelType: channel(),
      },
    }
  }

  /** The edition as the server knows it; the product's own edition has no name there. */
  function channel() {
    if (!theme.version || theme.version === 'qyr') return ''
    const name = theme.requestVersion || theme.version
    return name === 'qyrycb' ? 'qyr' : name
  }

  /** Answers with the function that lets the next call through, or with nothing when one is out already. */
  function lock({ options, method, url }: PreparedCall) {
    if (!options.mutex) return () => {}
    const key = `${url}@${method}`
    if (locked.has(key)) return undefined
    locked.add(key)
    return () => void setTimeout(() => locked.delete(key), Number(options.mutexTime) || 0)
  }

  async function send(call: PreparedCall, renewed = false): Promise<Reply> {
    const { options } = call
    const anonymous = options.not_token || options.noToken
    // What is at hand isn't waited for: a page that asks while it is built would otherwise do so only once it stands.
    const given = anonymous ? '' : session().tokenToSend()
    const token = typeof given === 'string' ? given : await given
    // A shop's phone goes from hand to hand: what one person has begun is not done in the name of the next.
    if (!anonymous && metadata().isOvertaken()) {
      location.reload()
      return refuse(options, notSignedIn)
    }
    if (!token && !anonymous && !options.noAuth) {
      session().endSession('')
      return refuse(options, notSignedIn)
    }
    if (!anonymous && call.userId && call.userId !== metadata().getMuser().id) return refuse(options, notSignedIn)
    const me = metadata().getMuser()
    const role = token && !options.not_managerRole && { dataRole: (me.status ? me : await metadata().getUser()).managerRole ?? '' }

    const answer = await transmit(call, token, role || {})
    if (answer.response.ok) return acceptReply(answer)
    const failure = describeFailure(call, answer)
    if (answer.response.status === 401) return handleUnauthorized(call, token, failure, renewed)
    throw told(failure)
  }

  async function transmit(call: PreparedCall, token: string, role: Fields): Promise<Answer> {
    const { method, options } = call
    const roleInQuery = method === 'GET' || method === 'DELETE'
    const query = queryText(roleInQuery ? { ...call.query, ...role } : call.query)
    const body = method === 'GET' ? undefined : bodyOf(call.body, roleInQuery ? undefined : role)

    const clock = new AbortController()
    const outOfTime = () => clock.abort(new DOMException('The server took too long', 'TimeoutError'))
    const timer = setTimeout(outOfTime, options.timeout ?? patience)
    options.signal?.addEventListener('abort', outOfTime)
    try {
      options.signal?.throwIfAborted()
      const response = await fetch(query ? `${call.url}${call.url.includes('?') ? '&' : '?'}${query}` : call.url, {
        method,
        headers: texts({
          ...call.headers,
          ...(typeof body === 'string' && { 'Content-Type': 'application/json' }),
          ...(token && { Authorization: `Bearer ${token}` }),
        }),
        body,
        signal: clock.signal,
      })
      return { response, text: await response.text() }
    } catch {
      if (options.signal?.aborted) throw calledBack
      throw told(clock.signal.aborted ? tooLate : noAnswer)
    } finally {
      clearTimeout(timer)
    }
  }

  function acceptReply({ response, text }: Answer): Reply {
    const serverTime = Date.parse(response.headers.get('date') ?? '')
    if (serverTime) metadata().setTs(serverTime)
    if (!text) return {} as Reply
    const reply = parseJson<Reply>(text)
    // A network that wants a sign-in of its own answers every address with its page.
    if (!isRecord(reply)) throw told(noAnswer)
    dropNulls(reply)
    if (reply.metaTs) metadata().setNowMetaTs(reply.metaTs)
    return reply
  }

  /**
   * The server doesn't take the token. Where a newer one has come meanwhile, the call only goes out again; else the
   * session gets a new one, once. When there is none to be had, the session is over.
   */
  async function handleUnauthorized(call: PreparedCall, worn: string, failure: RequestFailure, renewed: boolean) {
    const { options } = call
    if (options.not_token || options.noToken) return refuse(options, told(failure))
    const stored = session().token()
    if (stored && stored !== worn) return send(call, renewed)

    const isFinal = renewed || options.not_auth || options.qywx_not_intercept || !session().canRenew(codeOf(failure))
    if (isFinal) session().endSession(failure.message)
    else if (await session().renew(worn)) return send(call, true)
    return refuse(options, failure)
  }

  /** A call that was not carried out: who only asked gets an empty answer, who wanted something changed must know. */
  function refuse(options: RequestOptions, reason: RequestFailure): Reply<never> {
    const reads = options.reads ?? /^get$/i.test(options.method ?? 'GET')
    if (reads) return { code: 'SUCCESS', content: null as never }
    throw reason
  }

  function describeFailure({ options }: PreparedCall, { response, text }: Answer): RequestFailure {
    const data = parseJson(text) ?? text
    const { status, statusText } = response
    const { message: ownWords, code } = isRecord(data) ? data : {}
    const refusal = String(ownWords || errorCodeMessages[String(code)] || errorCodeMessages.UNAUTHORIZED)
    return {
      data,
      config: cleanCopy(options),
      header: Object.fromEntries(response.headers),
      status,
      errMsg: statusText,
      message: status === 401 ? refusal : status >= 500 ? '当前网络异常' : '当前网络异常！',
    }
  }

  /** Shows a failure to the person, so that pages need not. */
  function told(failure: RequestFailure) {
    message.showToast({ title: failure.message, icon: 'error' })
    return failure
  }

  const codeOf = ({ data }: RequestFailure) => (isRecord(data) ? String(data.code) : '')

  return request
}

export type RequestClient = ReturnType<typeof createRequestClient>
