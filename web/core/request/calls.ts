import { reportChange, type Subject } from '../changes'
import { isRecord } from '../json'
import { request } from '../services'
import type { Reply } from '../wire'
import type { RequestFlags, RequestOptions } from './client'
import { fillPath } from './path'
import { sendOnce, type RequestIdentity } from './send-once'
import { readContent, type Reader } from './shape'

/** Type of a call's argument, if the call doesn't define one. */
export type Fields = object | void

/** A typed request to the server. Names in its path, such as `:id`, are replaced with values from the arguments. */
export type Call<Sent, Content> = (sent: Sent, path?: number | string | object) => Promise<Reply<Content>>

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
  /**
   * Set if colleagues can't undo the change, such as a deletion. If its response was lost, a second attempt never makes it again. Other
   * changes are made again if a colleague has changed the subject before the second attempt.
   */
  isFinal?: true
}

/** Returns the request's identity if the second argument of a call contains one, otherwise `undefined`. */
const findIdentity = (given: unknown): RequestIdentity | undefined =>
  isRecord(given) && given.requestId
    ? { requestId: String(given.requestId), ...(given.onlyReply === 'Y' && { onlyReply: 'Y' }) }
    : undefined

/** Returns a field of a record. Returns any other value itself, so that an id can be passed without a record. */
const fieldOf = (from: unknown, name: string) => (isRecord(from) ? from[name] : from)

/**
 * Returns a function that sends a request to an address such as "GET /bill/:id". Names in the path are replaced with fields of `pathValues`
 * or, if it lacks them, of `sent`. The record `sent` becomes the query or the body, including fields that are used in the path. If
 * `pathValues` or `sent` is a number or text, this value itself is used in the path.
 */
function defineRequest<Sent>(address: string, { sends, asBody, ...flags }: CallOptions<Sent>) {
  const [method = '', path = ''] = address.split(' ')
  const place = asBody || /^P/.test(method) ? 'data' : 'params'

  return <Content>(sent: Sent, pathValues?: number | string | object, identity?: RequestIdentity) => {
    const url = fillPath(path, name => fieldOf(pathValues, name) ?? fieldOf(sent, name))
    const converted = sends ? sends(sent) : sent
    return request<Content>({ ...flags, method, url, ...(typeof converted === 'object' && { [place]: converted }), identity })
  }
}

/**
 * Defines a request that loads data: `read<BillQuery, Bill>('GET /cashier/{merchantId}/bill/:id', { returns: bill })`. If the server
 * refuses the request, resolves with its reply, which `contentOf` throws. Rejects if there is no response or the content can't be used.
 */
export function read<Sent, Content>(address: string, { returns, ...options }: ReadOptions<Sent, Content>): Call<Sent, Content> {
  const send = defineRequest(address, options)
  return async (sent, pathValues) => {
    const reply = await send(sent, pathValues, findIdentity(pathValues))
    if (reply.code !== 'SUCCESS' || reply.success === false) return reply as Reply<Content>
    const content = readContent(address, returns, reply.content)
    if (content === undefined) throw reply
    return { ...reply, content }
  }
}

/**
 * Defines a request that changes data: `write<ActionChange, null>('PATCH …/action/:id', { changes: 'action' })`. If the server refuses the
 * change, resolves with its reply; rejects if there is no response. The server recognises repetitions by the request's identity, which can
 * also be passed with the second argument. Afterwards, all data about the subject in `changes` is loaded again.
 */
export function write<Sent = Fields, Content = unknown>(
  address: string,
  { changes, isFinal, ...options }: WriteOptions<Sent> = {},
): Call<Sent, Content> {
  const send = defineRequest(address, options)
  return async (sent, pathValues) => {
    const identity = findIdentity(pathValues)
    const change = { content: JSON.stringify([address, sent, pathValues]), subject: changes ?? address, isFinal, identity }
    let hasReply = false
    try {
      const reply = await sendOnce(change, identity => send<Content>(sent, pathValues, identity))
      hasReply = true
      return reply
    } finally {
      // If there is no reply, the server may still have made the change, unless the request has only asked for an earlier reply.
      if (changes && (hasReply || !identity?.onlyReply)) reportChange(changes)
    }
  }
}
