import dayjs from 'dayjs'
import type { App } from 'vue'
import { getSystemInfo, type SystemInfo } from '@/runtime/system-info'
import { filters, type FilterSet } from '../format/filters'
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
    $filters: FilterSet
    $dateLib: typeof dayjs
    /** The device as the app found it when it started; `ver` is its system's name. */
    $device: SystemInfo & { ver: string }
  }
}

/**
 * Lets every template reach the services without an import, and whoever looks for a fault on a phone the app itself from
 * its console.
 */
export function installGlobals(app: App) {
  const { db, environment, metadata, message, monitor, theme, socket, wecom, router } = services
  const device = getSystemInfo()
  Object.assign(app.config.globalProperties, {
    $db: db,
    $metadata: metadata,
    $message: message,
    $theme: theme,
    $hsocket: socket,
    $qy: wecom,
    $Router: router,
    $filters: filters,
    $dateLib: dayjs,
    $device: { ...device, ver: device.osName },
  })
  Object.defineProperty(app.config.globalProperties, '$Route', { get: () => router.getCurrentRoute() })
  Object.assign(window, { $vapp: app, defaultConfig: environment, monitor })
}
