import type { Environment } from './environment'
import type { MessageService } from '@/runtime/message'
import type { MetadataStore } from './metadata/store'
import type { Monitor } from './monitor/monitor'
import type { RequestClient } from './request/client'
import type { AppRouter } from './router/router'
import type { Session } from './session/session'
import type { SocketClient } from './socket'
import type { StorageWrapper } from './storage'
import type { ThemeService } from './theme/theme'
import type { WecomContext } from './wecom/context'

/** The app's services. `main.ts` creates them when the app starts; all other files import them from here. */
export interface Services {
  db: StorageWrapper
  /** Addresses of the server environment, and the phone's push token. */
  environment: Environment
  message: MessageService
  monitor: Monitor
  /** The app's name, colours and logos. Partner companies use the app under their own brand. */
  theme: ThemeService
  router: AppRouter
  request: RequestClient
  session: Session
  metadata: MetadataStore
  socket: SocketClient
  wecom: WecomContext
}

export let db!: StorageWrapper
export let environment!: Environment
export let message!: MessageService
export let monitor!: Monitor
export let theme!: ThemeService
export let router!: AppRouter
export let request!: RequestClient
export let session!: Session
export let metadata!: MetadataStore
export let socket!: SocketClient
export let wecom!: WecomContext

/** Sets the given services and keeps the others. Called when the app starts, and by tests to replace services. */
export function provideServices(made: Partial<Services>) {
  if (made.db) db = made.db
  if (made.environment) environment = made.environment
  if (made.message) message = made.message
  if (made.monitor) monitor = made.monitor
  if (made.theme) theme = made.theme
  if (made.router) router = made.router
  if (made.request) request = made.request
  if (made.session) session = made.session
  if (made.metadata) metadata = made.metadata
  if (made.socket) socket = made.socket
  if (made.wecom) wecom = made.wecom
}
