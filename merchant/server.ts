import type { AddressInfo } from 'node:net'
import { createBackend } from './backend'
import type { DemoSize } from './demo/demo-salon'
import { demoPeople, type DemoPerson } from './demo/people'
import { createMainServer } from './main-server'
import type { Origins } from './settings'
import { createParentPage } from './stand-ins/parent-page'
import { createWecomStandIn } from './stand-ins/wecom'
import { openWebFiles, proxyWebFiles } from './web-files'

export interface MerchantOptions {
  /** The next two ports are used, too. 0 uses any three free ports. */
  port: number
  /** The folder of the built web app, or several, separated as in PATH. */
  webRoot?: string
  /** The folder with the packages that phones are offered. */
  packages?: string
  /** The lifetime of an access token in seconds. */
  tokenLife?: number
  /** Adds links that open the app signed in: `/_/as/MOBILE`. */
  dev?: boolean
  /** The address of the development server, from which WeCom and the other system load the app without `webRoot`. */
  devUrl?: string
  size?: DemoSize
}

export interface Merchant {
  url: string
  /** The app in WeCom's browser, and inside another system's page. */
  wecomUrl: string
  /** A simulated WeCom client, with the app beside its chats. */
  wecomClientUrl: string
  frameUrl: string
  people: DemoPerson[]
  close: () => Promise<void>
}

/** Starts the merchant server with its demo data. It can be reached only from this machine. */
export async function startMerchant({ port, webRoot, packages, tokenLife = 7200, dev, devUrl, size }: MerchantOptions): Promise<Merchant> {
  const backend = await createBackend(tokenLife, size)
  const web = webRoot ? openWebFiles(webRoot) : undefined
  const embedded = web ?? (devUrl ? proxyWebFiles(devUrl) : undefined)
  const origins: Origins = { main: '', wecom: '', frame: '' }
  const servers = {
    main: await createMainServer(backend, { origins, web, packages, dev }),
    wecom: createWecomStandIn(backend, origins, embedded),
    frame: createParentPage(backend, origins, embedded),
  }
  const close = async () => void await Promise.all(Object.values(servers).map(server => server.close()))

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
