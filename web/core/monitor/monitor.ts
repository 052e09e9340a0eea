import { afterNextFrame, whenIdle } from '@/runtime/idle'
import { toSecureOrigin } from '../settings'
import type { StorageWrapper } from '../storage'
import { getBrowserInfo, getOsVersion } from './agent'
import { watchSteps, type Breadcrumb } from './breadcrumbs'
import { cleanCopy, cleanRecord, cleanText } from './clean'
import { failedStatus, watchRequests, type RequestRecord } from './requests'
import { uuid } from './uuid'

export interface MonitorOptions {
  /** Identifies the app to the monitoring endpoint. */
  apikey: string
  /** The endpoint's address. Without it nothing is watched and nothing sent. */
  dsn: string
  name: string
  env: string
  sdkVersion: string
  /** Version of the app. */
  version: string
  reportApiSpeed: boolean
  /** Report page changes. */
  spa: boolean
  /** Which share of the request timings is sent. */
  randomCollection: number
  /** Add to a timing its address without the numbers in it, so that timings of one call can be put together. */
  polymerization: boolean
  maxBreadcrumbLength: number
  webVitals: boolean
  /** The visitor, across starts. */
  uin: string
  /** This start. */
  sessionID: string
}

interface Report {
  level: 'else' | 'error' | 'warn' | 'info'
  name: string | null
  message?: string | null
  type: 'HEALTHMONITORING' | 'BURIEDPOINT' | 'JAVASCRIPT' | 'NETERROR' | 'LOG'
  ext?: unknown
}

const hour = 3_600_000
const largestKeptAlive = 60_000
const afterFirstPage = 5000
const visitorKey = 'vexlo_uuid'

/** An address without its query and without the ids in its path. */
export const withoutNumbers = (url: string) =>
  url.split('?')[0]!.replace(/\/\d+\//g, '/').replace(/\/\d+$/, '/')

const describeError = (error: unknown) => {
  const { stack, message } = (error ?? {}) as Partial<Error>
  return { error: { stack, message } }
}

/** Tells the monitoring endpoint what goes wrong and how fast the app is. It watches nothing before `init`. */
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
  const checkedUrl = new Map<string, number>()
  let ready = false

  /** Returns the id of this device. It is created at the first start and doesn't depend on who is signed in. */
  function genUniID() {
    const id = db.texts.getItem(visitorKey) || uuid()
    try {
      db.texts.setItem(visitorKey, id)
    } catch {
      // The storage is full. The app works without a stored id, and gets a new one at the next start.
    }
    return id
  }

  /** The original `fetch`, so that sending a report isn't itself monitored. */
  const post = window.fetch

  function pusBreadcrumb(step: Breadcrumb) {
    breadcrumb.push(cleanCopy(step))
    if (breadcrumb.length > options.maxBreadcrumbLength) breadcrumb.shift()
  }

  function sendData(report: unknown) {
    const body = JSON.stringify(report)
    const keepalive = body.length < largestKeptAlive
    const headers = { 'Content-Type': 'application/json' }
    post.call(window, options.dsn, { method: 'POST', headers, body, keepalive }).catch(() => undefined)
  }

  function send({ ext, ...report }: Report) {
    if (!ready) return
    const { sdkVersion, version, env, name, apikey, sessionID, uin } = options
    const connection = (navigator as Navigator & { connection?: { effectiveType?: string } }).connection
    sendData({
      data: {
        time: new Date().toUTCString(),
        url: cleanText(location.href),
        message: '',
        ...report,
        ...(report.message && { message: cleanText(report.message) }),
        ext: cleanCopy(ext),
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
  const warn = (name: string | null = '', message: string | null = '', ext?: unknown) =>
    send({ level: 'warn', name, message, type: 'LOG', ext: cleanRecord(ext) })
  const error = (name: string | null = '', message: string | null = '', ext?: unknown) =>
    send({ level: 'error', name, message, type: 'LOG', ext: cleanRecord(ext) })

  /** One timing of an address an hour is considered, and a share of those sent. */
  function reportSpeed({ timeStamp, timeConsuming, method, isTimeout, url }: RequestRecord) {
    const address = url.split('?')[0]!
    if (Date.now() - (checkedUrl.get(address) ?? 0) < hour) return
    checkedUrl.set(address, Date.now())
    if (Math.random() <= 1 - options.randomCollection) return
    const ext = {
      ...{ timeStamp, timeConsuming, method, isTimeout, url },
      ...(options.polymerization && { polymerizationUrl: withoutNumbers(url) }),
    }
    send({ level: 'else', name: 'ApiSpeedReport', type: 'HEALTHMONITORING', ext })
  }

  function onRequestEnd(request: RequestRecord, status: number) {
    if (status >= failedStatus) send({ level: 'error', name: 'error', type: 'NETERROR', ext: request })
    // What the page does with the answer comes first.
    else if (options.reportApiSpeed) whenIdle(() => reportSpeed(request))
    pusBreadcrumb({ event: 'ajax', status, url: request.url, timeStamp: request.timeStamp })
  }

  function watchConsole() {
    const own = { warn: console.warn, error: console.error }
    console.warn = (...args: unknown[]) => {
      own.warn.apply(console, args)
      pusBreadcrumb({ event: 'console', level: 'warn', args })
    }
    console.error = (...args: unknown[]) => {
      own.error.apply(console, args)
      pusBreadcrumb({ event: 'console', level: 'error', args })
      error(null, null, args)
    }
  }

  function watchErrors() {
    window.addEventListener('error', event => sendJsError(describeError(event.error ?? event)))
    window.addEventListener('unhandledrejection', event => sendJsError(describeError(event.reason ?? event)))
  }

  function watchPages() {
    window.addEventListener('hashchange', ({ oldURL, newURL }) => {
      send({ level: 'else', name: 'PageChange', type: 'BURIEDPOINT' })
      pusBreadcrumb({ event: 'router change', oldUrl: oldURL, newURL })
    })
  }

  async function watchSpeed() {
    const { watchVitals } = await import('./vitals')
    watchVitals(({ name, id, delta }) => {
      const report = () => send({ level: 'else', name: 'WebVitals', type: 'HEALTHMONITORING', message: name, ext: { id, delta } })
      // Some are known at a tap, which is answered first; a page that is left has no more frames.
      if (document.visibilityState === 'hidden') report()
      else afterNextFrame(report)
    })
  }

  return {
    options,
    breadcrumb,

    /** Starts to watch, when the options say where reports go. */
    init(given: Partial<MonitorOptions>) {
      Object.assign(options, given)
      options.dsn = toSecureOrigin(options.dsn)
      if (ready || !options.apikey || !options.name || !options.dsn) return
      options.uin ||= genUniID()
      ready = true
      watchConsole()
      watchErrors()
      watchSteps(pusBreadcrumb)
      watchRequests(onRequestEnd)
      if (options.spa) watchPages()
      if (options.webVitals) setTimeout(() => void watchSpeed().catch(() => undefined), afterFirstPage)
      whenIdle(() => send({ level: 'else', name: 'pv', type: 'HEALTHMONITORING' }))
    },
    setConfig: (given: Partial<MonitorOptions>) => void Object.assign(options, given),

    log,
    warn,
    error,
    /** Reports a failure the app has caught, under a tag that says where. */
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
