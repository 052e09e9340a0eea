import type { AddressInfo } from 'node:net'
import { createBackend } from './backend'
import type { DemoSize } from './demo/demo-salon'
import { demoPeople, type DemoPerson } from './demo/people'
import { createMainServer } from './main-server'
import type { Origins } from './settings'
import { usualTokenLife } from './sign-in/sessions'
import { createParentPage } from './simulated-wecom/parent-page'
import { createWecomStandIn } from './simulated-wecom/wecom'
import { proxyWebFiles, type WebFiles } from './web-files'

export interface MerchantOptions {
  /** First of three consecutive ports. With 0, the server uses any free ports. */
  port: number
  web?: WebFiles
  /** Folder with the packages of the web app that phones can download. */
  packages?: string
  /** Seconds until an access token expires, by default `usualTokenLife`. */
  tokenLife?: number
  /** Adds links such as `/_/as/13800000004`, which open the app signed in. */
  dev?: boolean
  /** URL of the development server. Without `web`, the simulated WeCom and parent system load the app from there. */
  devUrl?: string
  size?: DemoSize
}

export interface Merchant {
  url: string
  /** Address at which the app opens as in WeCom's browser. */
  wecomUrl: string
  /** Address of a simulated WeCom client, which shows the app beside its chats. */
  wecomClientUrl: string
  frameUrl: string
  people: DemoPerson[]
  close: () => Promise<void>
}

/** Starts the merchant server, which only this machine can reach. Throws if one of the ports is taken. */
export async function startMerchant({
  port,
  web,
  packages,
  tokenLife = usualTokenLife,
  dev,
  devUrl,
  size,
}: MerchantOptions): Promise<Merchant> {
  const backend = await createBackend(tokenLife, size)
  const embedded = web ?? (devUrl ? proxyWebFiles(devUrl) : undefined)
  const origins: Origins = { main: '', wecom: '', frame: '' }
  const servers = {
    main: await createMainServer(backend, { origins, web, packages, dev }),
    wecom: createWecomStandIn(backend, origins, embedded),
    frame: createParentPage(backend, origins, embedded),
  }
  const close = async () => void (await Promise.all(Object.values(servers).map(server => server.close())))

  try {
    for (const [index, name] of (['main', 'wecom', 'frame'] as const).entries()) {
      await servers[name].listen({ host: '127.0.0.1', port: port && port + index })
      origins[name] = `http://127.0.0.1:${(servers[name].server.address() as AddressInfo).port}`
    }
  } catch (error) {
    await close()
    throw error
  }
  return {
    url: origins.main,
    wecomUrl: `${origins.wecom}/start`,
    wecomClientUrl: `${origins.wecom}/client`,
    frameUrl: origins.frame,
    people: demoPeople.map(({ places: _places, ...person }) => person),
    close,
  }
}
