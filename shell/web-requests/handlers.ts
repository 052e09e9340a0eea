import type { BridgeEvents, DataOf, EventName, ParamsOf } from '@/core/bridge/records'
import type { Container } from '../container/container'

/** Returned by handlers that respond later through `call`, or not at all. */
export const noReply = Symbol('no reply')

export interface Call {
  uid?: string
  container: Container
  /** Sends a successful response. Set `keepalive` if more responses to the same request follow. */
  succeed(data?: unknown, keepalive?: boolean): void
  /** Reports to the page that the request failed. The error's code and message are only logged. */
  fail(error: unknown): void
}

type Result<Data> = Data | typeof noReply

/**
 * Handles one event: the return value is the response, an exception a failure. Parameters come from a page and may not
 * match their type.
 */
export type Handler<Name extends EventName> = (params: ParamsOf<Name>, call: Call) => Result<DataOf<Name>> | Promise<Result<DataOf<Name>>>

/** Handlers by event name. Each file in this folder exports one such record, and `index.ts` merges them. */
export type Handlers = { [Name in keyof BridgeEvents]?: Handler<Name> }
