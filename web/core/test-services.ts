import type { MetadataStore } from './metadata/store'
import { confirmRequestIds } from './request/send-once'
import { provideServices, type Services } from './services'
import { createStorage } from './storage'

type StandIns = { [Name in keyof Services]?: Name extends 'request' ? (options: never) => unknown : Partial<Services[Name]> }

/**
 * Replaces services for a test. The storage (`db`) is always the real one, except for the functions that are replaced. Also stores that the
 * server recognises repeated requests.
 */
export function provideStandIns(standIns: StandIns) {
  provideServices({ ...standIns, db: { ...createStorage(), ...standIns.db } } as Partial<Services>)
  confirmRequestIds(true)
}

export const readAlways = (records: object[]) => (() => records) as unknown as MetadataStore['read']
