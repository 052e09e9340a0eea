export interface RequestRecord {
  timeStamp: number
  timeConsuming: number
  headers: Record<string, string>
  method: string
  body: unknown
  isTimeout: boolean
  response: string
  url: string
}

/** Called after each request. The status is 0 if there was no response. */
type OnEnd = (request: RequestRecord, status: number) => void

export const failedStatus = 400

const isPublicHeader = (header: string) => header.toLowerCase() !== 'authorization'

const newRecord = (method: string, url: string): RequestRecord => ({
  timeStamp: Date.now(),
  timeConsuming: 0,
  headers: {},
  method,
  body: undefined,
  isTimeout: false,
  response: '',
  url,
})

const toText = (body: unknown) => (typeof body === 'string' || body == null ? body : Object.prototype.toString.call(body))

export function watchRequests(onEnd: OnEnd) {
  watchFetch(onEnd)
  watchXhr(onEnd)
}

function watchFetch(onEnd: OnEnd) {
  const send = window.fetch
  window.fetch = async function (input, init) {
    const asked = input instanceof Request ? input : undefined
    const record = newRecord(init?.method ?? asked?.method ?? 'GET', asked?.url ?? String(input))
    const headers = [...new Headers(init?.headers ?? asked?.headers)]
    record.headers = Object.fromEntries(headers.filter(([name]) => isPublicHeader(name)))
    record.body = toText(init?.body)
    const end = (status: number) => {
      record.timeConsuming = Date.now() - record.timeStamp
      onEnd(record, status)
    }
    try {
      const answer = await send.call(window, input, init)
      if (answer.status >= failedStatus) {
        // The caller reads the response, so this reads a copy.
        const copy = answer.clone()
        void copy
          .text()
          .then(
            text => (record.response = text),
            () => undefined,
          )
          .then(() => end(answer.status))
      } else end(answer.status)
      return answer
    } catch (error) {
      record.isTimeout = (error as Error)?.name === 'TimeoutError'
      end(0)
      throw error
    }
  }
}

function watchXhr(onEnd: OnEnd) {
  const records = new WeakMap<XMLHttpRequest, RequestRecord>()
  const { open, setRequestHeader, send } = XMLHttpRequest.prototype

  XMLHttpRequest.prototype.open = function (method: string, url: string | URL, ...rest: unknown[]) {
    records.set(this, newRecord(method, String(url)))
    return Reflect.apply(open, this, [method, url, ...rest])
  }
  XMLHttpRequest.prototype.setRequestHeader = function (name, value) {
    const record = records.get(this)
    if (record && isPublicHeader(name)) record.headers[name] = value
    return setRequestHeader.call(this, name, value)
  }
  XMLHttpRequest.prototype.send = function (body) {
    const record = records.get(this)
    if (record) {
      Object.assign(record, { timeStamp: Date.now(), body: toText(body) })
      this.addEventListener('timeout', () => (record.isTimeout = true), { once: true })
      this.addEventListener(
        'loadend',
        () => {
          record.timeConsuming = Date.now() - record.timeStamp
          if (this.status >= failedStatus && /^(text)?$/.test(this.responseType)) record.response = this.responseText
          onEnd(record, this.status)
        },
        { once: true },
      )
    }
    return send.call(this, body)
  }
}
