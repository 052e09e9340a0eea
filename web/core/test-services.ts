import type { MetadataStore } from './metadata/store'
import { confirmRequestIds, type RequestIdentity } from './request/send-once'
import { provideServices, type Services } from './services'
import { createStorage } from './storage'
import type { Reply } from './wire'

/** For each service, the functions that a test needs. */
type StandIns = { [Name in keyof Services]?: Name extends 'request' ? (options: never) => unknown : Partial<Services[Name]> }

/**
 * Replaces services for a test. The storage (`db`) is always the real one, except for the functions that are replaced. Also stores that the
 * server recognises repeated requests.
 */
export function provideStandIns(standIns: StandIns) {
  provideServices({ ...standIns, db: { ...createStorage(), ...standIns.db } } as Partial<Services>)
  confirmRequestIds(true)
}

/** Returns a replacement for `metadata.read` that returns the same records for every model. */
export const readAlways = (records: object[]) => (() => records) as unknown as MetadataStore['read']

/**
 * Returns a function that responds like a server that recognises repeated requests. For a new request id, it calls `change` and returns the
 * reply; for a known id, it returns the same reply again. With `onlyReply`, a new id gets the reply "NOT_RECEIVED", and its change is never
 * made. All requests without an id count as the same request.
 */
export function answerOnce() {
  const replies = new Map<string, Reply>()
  return ({ requestId, onlyReply }: Partial<RequestIdentity> = {}, change: () => Reply): Reply => {
    const reply = replies.get(requestId!) ?? (onlyReply ? { code: 'NOT_RECEIVED', content: null } : { ...change(), requestId })
    replies.set(requestId!, reply)
    return reply
  }
}
