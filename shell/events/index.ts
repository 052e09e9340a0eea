import type { EventName } from '@/core/bridge/records'
import { deviceEvents } from './device'
import type { Handlers } from './handlers'
import { packageEvents } from './packages'
import { pageEvents } from './page'

/** Every event that a page can ask for. */
export const handlers: Handlers = {
  ...pageEvents,
  ...packageEvents,
  ...deviceEvents,
}

export const isEvent = (name: unknown): name is EventName => typeof name === 'string' && Object.hasOwn(handlers, name)
