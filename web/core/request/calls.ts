import { reportChange, type Subject } from '../changes'
import { isRecord } from '../json'
import { request } from '../services'
import type { Reply } from '../wire'
import type { RequestFlags, RequestOptions } from './client'
import { fillPath } from './path'

/** A call whose record nobody has described yet: what the page gives travels as it is. */
export type Fields = object | void

/**
 * One call of the server. Its path takes its `:names` from the second argument (the value, or a record of several),
 * else from the fields of the first, else the first argument is the value.
 */
export type Call<Sent, Content> = (sent: Sent, path?: number | string | object) => Promise<Reply<Content>>

export interface CallOptions<Sent> extends RequestFlags, Pick<RequestOptions, 'timeout'> {
  /** What travels, where it isn't the argument as it is. */
  sends?: (sent: Sent) => object
  /** The argument travels as the body, although the method has none. */
  asBody?: true
}

interface WriteOptions<Sent> extends CallOptions<Sent> {
  /** What is loaded again wherever it is shown, also when the write has failed: perhaps only its answer was lost. */
  changes?: Subject
}

const field = (from: unknown, name: string) => (isRecord(from) ? from[name] : from)

function call<Sent, Content>(address: string, reads: boolean, options: WriteOptions<Sent> = {}): Call<Sent, Content> {
  const { sends, asBody, changes, ...flags } = options
  const [method, path] = address.split(' ')
  const place = asBody || /^P/.test(method) ? 'data' : 'params'

  return async (sent, given) => {
    const url = fillPath(path, name => field(given, name) ?? field(sent, name))
    const travels = sends ? sends(sent) : sent
    try {
      return await request<Content>({ ...flags, method, url, reads, ...(typeof travels === 'object' && { [place]: travels }) })
    } finally {
      if (changes) reportChange(changes)
    }
  }
}

/**
 * A call that only asks: `read<BillQuery, Bill>('GET /cashier/{merchantId}/bill/:id')`. Where it could not be sent
 * (the session has ended, or the same call is still out), it answers "SUCCESS" without content.
 */
export const read = <Sent = Fields, Content = unknown>(address: string, options?: CallOptions<Sent>) =>
  call<Sent, Content | null>(address, true, options)

/** A call that changes something: it fails unless the server has heard it. */
export const write = <Sent = Fields, Content = unknown>(address: string, options?: WriteOptions<Sent>) =>
  call<Sent, Content>(address, false, options)
