import type { App } from 'vue'
import * as services from '../services'
import type { Services } from '../services'
import type { CurrentRoute } from '../router/router'

declare module 'vue' {
  interface ComponentCustomProperties {
    $db: Services['db']
    $metadata: Services['metadata']
    $message: Services['message']
    $theme: Services['theme']
    $hsocket: Services['socket']
    $qy: Services['wecom']
    $Router: Services['router']
    readonly $Route: CurrentRoute
  }
}

/** Lets every template reach the services without an import. */
export function installGlobals(app: App) {
  const { db, metadata, message, theme, socket, wecom, router } = services
  Object.assign(app.config.globalProperties, {
    $db: db,
    $metadata: metadata,
    $message: message,
    $theme: theme,
    $hsocket: socket,
    $qy: wecom,
    $Router: router,
  })
  Object.defineProperty(app.config.globalProperties, '$Route', { get: () => router.getCurrentRoute() })
}
