import type { EventName } from '@/core/bridge/records'
import { callEvents } from './calls'
import { deviceEvents } from './device'
import type { Handlers } from './handlers'
import { mediaEvents } from './media'
import { externalAppEvents } from './external-apps'
import { packageEvents } from './packages'
import { pageEvents } from './page'
import { recorderEvents } from './recorder'
import { serialPortEvents } from './serial-port'

export const handlers: Handlers = {
  ...pageEvents,
  ...packageEvents,
  ...mediaEvents,
  ...externalAppEvents,
  ...callEvents,
  ...recorderEvents,
  ...deviceEvents,
  ...serialPortEvents,
}

export const isEvent = (name: unknown): name is EventName => typeof name === 'string' && Object.hasOwn(handlers, name)
