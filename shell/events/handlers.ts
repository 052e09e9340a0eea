import type { BridgeEvents, DataOf, EventName, ParamsOf } from '@/core/bridge/records'
import type { Container } from '../container/container'

/** Says that the handler answers by itself later through `call`, or not at all. */
export const noReply = Symbol('no reply')

/** The request being served. */
export interface Call {
  uid?: string
  /** The container whose page asks. */
  container: Container
  /** `keepalive` announces further replies to the same request. */
  succeed(data?: unknown, keepalive?: boolean): void
  /** The page learns only that it failed; code and message go to the log. */
  fail(error: unknown): void
}

type Result<Data> = Data | typeof noReply

/**
 * Serves one event: what it returns is the reply, what it throws a failure. The parameters come from a page, so they
 * are what their type says only when the page keeps to it.
 */
export type Handler<Name extends EventName> = (
  params: ParamsOf<Name>,
  call: Call,
) => Result<DataOf<Name>> | Promise<Result<DataOf<Name>>>

/** Handlers by event name; each file of `events/` exports one such record, and `events/index.ts` joins them. */
export type Handlers = { [Name in keyof BridgeEvents]?: Handler<Name> }
