import { reportChange, type Subject } from '../changes'
import { isRecord } from '../json'
import { request } from '../services'
import type { Reply } from '../wire'
import type { RequestFlags, RequestOptions } from './client'
import { fillPath } from './path'

/** The argument of calls that nothing describes yet: it is sent as it is. */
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

interface WriteOptions<Sent> extends CallOptions<Sent> {
  /** The subject that reloads wherever it is shown; also after an error, since the server may have saved the change. */
  changes?: Subject
}

const fieldOf = (from: unknown, name: string) => (isRecord(from) ? from[name] : from)

function defineCall<Sent, Content>(address: string, options: WriteOptions<Sent> = {}): Call<Sent, Content> {
  const { sends, asBody, changes, ...flags } = options
  const [method, path] = address.split(' ')
  const place = asBody || /^P/.test(method) ? 'data' : 'params'

  return async (sent, pathValues) => {
    const url = fillPath(path, name => fieldOf(pathValues, name) ?? fieldOf(sent, name))
    const converted = sends ? sends(sent) : sent
    try {
      return await request<Content>({ ...flags, method, url, ...(typeof converted === 'object' && { [place]: converted }) })
    } finally {
      if (changes) reportChange(changes)
    }
  }
}

/** A call that changes nothing: `read<BillQuery, Bill>('GET /cashier/{merchantId}/bill/:id')`. */
export const read = <Sent = Fields, Content = unknown>(address: string, options?: CallOptions<Sent>) =>
  defineCall<Sent, Content | null>(address, options)

/** A call that changes records: `write<ActionChange, null>('PATCH /customer/{merchantId}/action/:id', { changes: 'action' })`. */
export const write = <Sent = Fields, Content = unknown>(address: string, options?: WriteOptions<Sent>) =>
  defineCall<Sent, Content>(address, options)
