import type { FastifyReply } from 'fastify'
import type { Settings } from '@/core/settings'
import { demoPeople } from './demo/people'

/** Addresses of the three servers, such as "http://127.0.0.1:8080". */
export interface Origins {
  main: string
  wecom: string
  frame: string
}

const { mobile, password } = demoPeople.find(({ title }) => title === 'Shop owner')!

/**
 * Sends the script with the web app's settings. If `frame` is empty, the app doesn't let a page that shows it in a frame sign the user in.
 */
export function sendSettings(reply: FastifyReply, { main, wecom, frame }: Origins) {
  const settings: Partial<Settings> = {
    serverHost: main,
    imageHost: main,
    secondImageHost: main,
    testImageHost: main,
    socketHosts: Array.from({ length: 5 }, () => main),
    assetHost: main,
    monitorUrl: `${main}/monitor`,
    monitorKey: 'merchant',
    wecomAuthorizeUrl: `${wecom}/connect/oauth2/authorize`,
    frameParentOrigin: frame,
    demoAccount: { mobile, password },
    serviceHotline: '4008001234',
    linkingHosts: Array.from({ length: 3 }, () => main),
    serviceQq: '800012345',
  }
  const script = `window.QUORVIA_SETTINGS = ${JSON.stringify(settings, null, 2)}\n`
  return reply.type('text/javascript').header('cache-control', 'no-cache').send(script)
}
