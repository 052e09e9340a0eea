import { reportChange, type Subject } from '../changes'
import { isRecord } from '../json'
import { request } from '../services'
import type { Reply } from '../wire'
import type { RequestFlags, RequestOptions } from './client'
import { fillPath } from './path'
import { readContent, type Reader } from './shape'

/** The argument of calls without a type of their own. It is sent unchanged. */
export type Fields = object | void

/**
 * A typed call to the server. The `:names` in its path are filled from the second argument (a value, or a record with
 * several), otherwise from the fields of the first, otherwise with the first argument itself.
 */
export type Call<Sent, Content> = (sent: Sent, path?: number | string | object) => Promise<Reply<Content>>

export interface CallOptions<Sent> extends RequestFlags, Pick<RequestOptions, 'timeout'> {
  /** Converts the argument to what the server expects. */
  sends?: (sent: Sent) => object
  /** Sends the argument as the body of a GET or DELETE. */
  asBody?: true
}

interface ReadOptions<Sent, Content> extends CallOptions<Sent> {
  /** Describes the content of the reply, and completes it. A reply that lacks its content is rejected, unless this is `orNull`. */
  returns: Reader<Content>
}

interface WriteOptions<Sent> extends CallOptions<Sent> {
  /** The subject that reloads wherever it is shown; also after an error, since the server may have saved the change. */
  changes?: Subject
}

const fieldOf = (from: unknown, name: string) => (isRecord(from) ? from[name] : from)

/** Returns the function that makes the request of a call. */
function defineRequest<Sent>(address: string, { sends, asBody, ...flags }: CallOptions<Sent>) {
  const [method, path] = address.split(' ')
  const place = asBody || /^P/.test(method) ? 'data' : 'params'

  return <Content>(sent: Sent, pathValues?: number | string | object) => {
    const url = fillPath(path, name => fieldOf(pathValues, name) ?? fieldOf(sent, name))
    const converted = sends ? sends(sent) : sent
    return request<Content>({ ...flags, method, url, ...(typeof converted === 'object' && { [place]: converted }) })
  }
}

/** A call that changes nothing: `read<BillQuery, Bill>('GET /cashier/{merchantId}/bill/:id', { returns: bill })`. */
export function read<Sent, Content>(address: string, { returns, ...options }: ReadOptions<Sent, Content>): Call<Sent, Content> {
  const send = defineRequest(address, options)
  return async (sent, pathValues) => {
    const reply = await send(sent, pathValues)
    if (reply.code !== 'SUCCESS' || reply.success === false) return reply as Reply<Content>
    const content = readContent(address, returns, reply.content)
    if (content === undefined) throw reply
    return { ...reply, content }
  }
}

/** A call that changes records: `write<ActionChange, null>('PATCH /customer/{merchantId}/action/:id', { changes: 'action' })`. */
export function write<Sent = Fields, Content = unknown>(
  address: string, { changes, ...options }: WriteOptions<Sent> = {},
): Call<Sent, Content> {
  const send = defineRequest(address, options)
  return async (sent, pathValues) => {
    try {
      return await send<Content>(sent, pathValues)
    } finally {
      if (changes) reportChange(changes)
    }
  }
}
