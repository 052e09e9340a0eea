import { reportChange, type Subject } from '../changes'
import { isRecord } from '../json'
import { request } from '../services'
import type { Reply } from '../wire'
import type { RequestFlags, RequestOptions } from './client'
import { fillPath } from './path'
import { createRequestId } from './send-once'
import { readContent, type Reader } from './shape'

/** Type of a call's argument, if the call doesn't define one. */
export type Fields = object | void

type PathValues = number | string | object

/** A typed request to the server. Names in its path, such as `:id`, are replaced with values from the arguments. */
export type Call<Sent, Content> = (sent: Sent, path?: PathValues) => Promise<Reply<Content>>

interface CallOptions<Sent> extends RequestFlags, Pick<RequestOptions, 'timeout' | 'parse'> {
  /** Converts the argument to the format that the server expects. */
  sends?: (sent: Sent) => object
  /** Sends the argument as the body of a GET or DELETE request, instead of the query. */
  asBody?: true
}

interface ReadOptions<Sent, Content> extends CallOptions<Sent> {
  /** Reads the content of the reply and adds default values. A reply without content is an error, unless `orNull` is used. */
  returns: Reader<Content>
}

interface WriteOptions<Sent> extends CallOptions<Sent> {
  /** The subject that the request changes. All data of this subject reloads afterwards, even after an error. */
  changes?: Subject
}

/** Returns a field of a record. Returns any other value itself, so that an id can be passed without a record. */
const fieldOf = (from: unknown, name: string) => (isRecord(from) ? from[name] : from)

/**
 * Returns a function that sends a request to an address such as "GET /bill/:id". Names in the path are replaced with fields of `pathValues`
 * or, if it lacks them, of `sent`. The record `sent` becomes the query or the body, including fields that are used in the path.
 */
function defineRequest<Sent>(address: string, { sends, asBody, ...flags }: CallOptions<Sent>) {
  const [method = '', path = ''] = address.split(' ')
  const place = asBody || /^P/.test(method) ? 'data' : 'params'

  return <Content>(sent: Sent, pathValues?: PathValues, change?: Pick<RequestOptions, 'requestId' | 'subject'>) => {
    const url = fillPath(path, name => fieldOf(pathValues, name) ?? fieldOf(sent, name))
    const converted = sends ? sends(sent) : sent
    return request<Content>({ ...flags, method, url, ...(typeof converted === 'object' && { [place]: converted }), ...change })
  }
}

/**
 * Defines a request that loads data: `read<BillQuery, Bill>('GET /cashier/{merchantId}/bill/:id', { returns: bill })`. If the server
 * refuses the request, resolves with its reply, which `contentOf` throws. Rejects if there is no response or the content can't be used.
 */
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

/**
 * Defines a request that changes data: `write<ActionChange, null>('PATCH …/action/:id', { changes: 'action' })`. Afterwards, all data about
 * the subject in `changes` is loaded again. If the server refuses the change, resolves with its reply. If the response is lost, sends the
 * change again, and rejects if there is none in the end (`sendOnce`). Only pass a `requestId` if the same change may have been sent before.
 */
export function write<Sent = Fields, Content = unknown>(address: string, { changes, ...options }: WriteOptions<Sent> = {}) {
  const send = defineRequest(address, options)
  return async (sent: Sent, pathValues?: PathValues, requestId = createRequestId()): Promise<Reply<Content>> => {
    try {
      return await send<Content>(sent, pathValues, { requestId, subject: changes ?? address })
    } finally {
      // Reports the change even if there is no reply, because the server may still have made the change.
      if (changes) reportChange(changes)
    }
  }
}
