import type { MetadataStore } from './metadata/store'
import { provideServices, type Services } from './services'

/** The parts of a service that a test needs. The request function may answer anything. */
type StandIns = { [Name in keyof Services]?: Name extends 'request' ? (options: never) => unknown : Partial<Services[Name]> }

/** Provides stand-ins for services. Each must fit the service it replaces, so that a test of a changed service fails to compile. */
export const provideStandIns = (standIns: StandIns) => provideServices(standIns as Partial<Services>)

/** A `metadata.read` that returns these records for each part of the configuration. */
export const readAlways = (records: object[]) => (() => records) as unknown as MetadataStore['read']
