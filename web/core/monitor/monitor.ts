import { urlOf } from '@/runtime/browser-history'
import { afterNextFrame, whenIdle } from '@/runtime/idle'
import type { Page } from '@/runtime/stack'
import { toSecureOrigin } from '../settings'
import type { StorageWrapper } from '../storage'
import { getBrowserInfo, getOsVersion } from './agent'
import { watchTaps, type Breadcrumb } from './breadcrumbs'
import { copyWithoutSecrets, toReportData, removeSecrets } from './remove-secrets'
import { failedStatus, watchRequests, type RequestRecord } from './requests'
import { uuid } from './uuid'
import { watchConsole, watchErrors, watchPages } from './watchers'

export interface MonitorOptions {
  apikey: string
  /** Address of the monitoring service. Without it, nothing is monitored. */
  dsn: string
  name: string
  env: string
  sdkVersion: string
  version: string
  reportApiSpeed: boolean
  spa: boolean
  /** Fraction of the response times that is reported, from 0 to 1. */
  randomCollection: number
  /** Whether to report response times with the request's address without ids, so that the service can group them. */
  polymerization: boolean
  maxBreadcrumbLength: number
  webVitals: boolean
  /** Id of the device. */
  uin: string
  sessionID: string
}

interface Report {
  level: 'else' | 'error' | 'warn' | 'info'
  name: string | null
  message?: string | null
  /** Address of the page. By default, this is the current page. */
  url?: string
  type: 'HEALTHMONITORING' | 'BURIEDPOINT' | 'JAVASCRIPT' | 'NETERROR' | 'LOG'
  ext?: unknown
}

const hour = 3_600_000
const maxKeepaliveSize = 60_000
const vitalsDelay = 5000
const visitorKey = 'vexlo_uuid'

/**
 * Removes the query and the numbers in the path from a URL: "https://x/customer/123/detail/45?a=1" becomes "https://x/customer/detail/".
 */
export const withoutNumbers = (url: string) =>
  url
    .split('?')[0]!
    .replace(/\/\d+\//g, '/')
    .replace(/\/\d+$/, '/')

const addressOf = ({ visit }: Page) => new URL(`#${urlOf(visit)}`, location.href).href

/** Hides numbers with six or more digits. Messages of the server can contain mobile numbers, for example. */
const withoutLongNumbers = (text: unknown) => String(text).replace(/\d{6,}/g, '***')

function describeError(thrown: unknown): { error: Partial<Error> & { code?: unknown; status?: unknown } } {
  if (typeof thrown !== 'object' || !thrown) return { error: { message: withoutLongNumbers(thrown) } }
  const { stack, message, code, status, errMsg } = thrown as Partial<Error> & Record<string, unknown>
  if (thrown instanceof Error) {
    const hidden = withoutLongNumbers(message)
    // The stack repeats the message. Its other numbers are positions in the code.
    return { error: { stack: message ? stack?.replace(message, () => hidden) : stack, message: hidden } }
  }
  return {
    error: {
      stack,
      message: withoutLongNumbers(message || errMsg || `${Object.prototype.toString.call(thrown)} ${Object.keys(thrown)}`),
      code,
      status,
    },
  }
}

/** Reports errors, response times and page changes to the monitoring service, after `init` has been called. */
export function createMonitor({ db }: { db: StorageWrapper }) {
  const options: MonitorOptions = {
    apikey: '',
    dsn: '',
    name: 'marvek',
    env: 'release',
    sdkVersion: '1.0.0',
    version: '1.0.0',
    reportApiSpeed: true,
    spa: false,
    randomCollection: 0.5,
    polymerization: false,
    maxBreadcrumbLength: 30,
    webVitals: true,
    uin: '',
    sessionID: uuid(),
  }
  const breadcrumb: unknown[] = []
  const lastSpeedReports = new Map<string, number>()
  let ready = false

  /** Returns the id of this device. It is created at the first start and stays the same for all users. */
  function genUniID() {
    const id = db.texts.getItem(visitorKey) || uuid()
    try {
      db.texts.setItem(visitorKey, id)
    } catch {}
    return id
  }

  /** The original `fetch`. Reports are sent with it, so that these requests aren't monitored themselves. */
  const originalFetch = window.fetch

  function pusBreadcrumb(step: Breadcrumb) {
    breadcrumb.push(copyWithoutSecrets(step))
    if (breadcrumb.length > options.maxBreadcrumbLength) breadcrumb.shift()
  }

  function sendData(report: unknown) {
    const body = JSON.stringify(report)
    const keepalive = body.length < maxKeepaliveSize
    const headers = { 'Content-Type': 'application/json' }
    originalFetch.call(window, options.dsn, { method: 'POST', headers, body, keepalive }).catch(() => undefined)
  }

  function send({ ext, ...report }: Report) {
    if (!ready) return
    const { sdkVersion, version, env, name, apikey, sessionID, uin } = options
    const connection = (navigator as Navigator & { connection?: { effectiveType?: string } }).connection
    sendData({
      data: {
        time: new Date().toUTCString(),
        message: '',
        ...report,
        url: removeSecrets(report.url ?? location.href),
        ...(report.message && { message: removeSecrets(report.message) }),
        ext: copyWithoutSecrets(ext),
      },
      breadcrumb: report.type === 'JAVASCRIPT' || report.type === 'NETERROR' ? [...breadcrumb] : [],
      authInfo: {
        trackerId: uuid(),
        sdkVersion,
        version,
        env,
        name,
        apikey,
        sessionID,
        networkType: connection?.effectiveType ?? '',
        uin,
        os: getOsVersion(),
        browserInfo: getBrowserInfo(),
      },
    })
  }

  const sendJsError = (ext: unknown) => send({ level: 'error', name: 'error', type: 'JAVASCRIPT', ext })

  const log = (name: string | null = '', message: string | null = '', ext?: unknown) =>
    send({ level: 'info', name, message, type: 'LOG', ext })
  /** `ext` has to be a record or list. */
  const warn = (name: string | null = '', message: string | null = '', ext?: unknown) =>
    send({ level: 'warn', name, message, type: 'LOG', ext: toReportData(ext) })
  /** `ext` has to be a record or list. */
  const error = (name: string | null = '', message: string | null = '', ext?: unknown) =>
    send({ level: 'error', name, message, type: 'LOG', ext: toReportData(ext) })

  /**
   * Reports how long a request took, with the probability `randomCollection`. Then ignores requests to the same address for an hour, with
   * any query, even if the first one wasn't reported.
   */
  function reportSpeed({ timeStamp, timeConsuming, method, isTimeout, url }: RequestRecord) {
    const address = url.split('?')[0]!
    if (Date.now() - (lastSpeedReports.get(address) ?? 0) < hour) return
    lastSpeedReports.set(address, Date.now())
    if (Math.random() <= 1 - options.randomCollection) return
    const ext = {
      ...{ timeStamp, timeConsuming, method, isTimeout, url },
      ...(options.polymerization && { polymerizationUrl: withoutNumbers(url) }),
    }
    send({ level: 'else', name: 'ApiSpeedReport', type: 'HEALTHMONITORING', ext })
  }

  function onRequestEnd(request: RequestRecord, status: number) {
    if (status >= failedStatus) send({ level: 'error', name: 'error', type: 'NETERROR', ext: request })
    else if (options.reportApiSpeed) whenIdle(() => reportSpeed(request))
    pusBreadcrumb({ event: 'ajax', status, url: request.url, timeStamp: request.timeStamp })
  }

  function onConsoleMessage(level: 'warn' | 'error', args: unknown[]) {
    pusBreadcrumb({ event: 'console', level, args })
    if (level === 'error') error(null, null, args)
  }

  function onPageChange(to: Page, from: Page) {
    const url = addressOf(to)
    pusBreadcrumb({ event: 'router change', oldUrl: addressOf(from), newURL: url })
    whenIdle(() => send({ level: 'else', name: 'PageChange', type: 'BURIEDPOINT', url }))
  }

  async function reportVitals() {
    const { watchVitals } = await import('./vitals')
    watchVitals(({ name, id, delta }) => {
      const report = () => send({ level: 'else', name: 'WebVitals', type: 'HEALTHMONITORING', message: name, ext: { id, delta } })
      // Some values arrive while a tap is being handled, so they are sent after the next frame. A hidden page draws no frames.
      if (document.visibilityState === 'hidden') report()
      else afterNextFrame(report)
    })
  }

  return {
    options,
    breadcrumb,

    init(given: Partial<MonitorOptions>) {
      Object.assign(options, given)
      options.dsn = toSecureOrigin(options.dsn)
      if (ready || !options.apikey || !options.name || !options.dsn) return
      options.uin ||= genUniID()
      ready = true
      watchConsole(onConsoleMessage)
      watchErrors(thrown => sendJsError(describeError(thrown)))
      watchTaps(pusBreadcrumb)
      watchRequests(onRequestEnd)
      if (options.spa) watchPages(onPageChange)
      if (options.webVitals) setTimeout(() => void reportVitals().catch(() => undefined), vitalsDelay)
      whenIdle(() => send({ level: 'else', name: 'pv', type: 'HEALTHMONITORING' }))
    },
    /** Changes options. Doesn't start monitoring; `init` does. */
    setConfig: (given: Partial<MonitorOptions>) => void Object.assign(options, given),

    log,
    warn,
    error,
    sendAppError: (failure: unknown, tag = '') => error('error', `app error ${tag}`, describeError(failure)),

    uuid,
    genUniID,
    getOsVersion,
    getBrowserInfo,
    pusBreadcrumb,
    sendData,
  }
}

export type Monitor = ReturnType<typeof createMonitor>
