import type { MetadataStore } from './metadata/store'
import { provideServices, type Services } from './services'

/** For each service, the functions that a test needs. */
type StandIns = { [Name in keyof Services]?: Name extends 'request' ? (options: never) => unknown : Partial<Services[Name]> }

/** Replaces services for a test. Each replacement has to match the type of the real service. */
export const provideStandIns = (standIns: StandIns) => provideServices(standIns as Partial<Services>)

/** Returns a replacement for `metadata.read` that returns the same records for every model. */
export const readAlways = (records: object[]) => (() => records) as unknown as MetadataStore['read']
