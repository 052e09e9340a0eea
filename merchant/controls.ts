import type { Id } from '@/core/wire'
import type { Backend } from './backend'
import type { Listener, SocketEvent } from './sockets'

/** A push as the phone hands it to the app. */
export interface Push {
  title?: string
  text?: string
  extra?: Record<string, unknown>
  /** 1 opens the target at once, 0 asks first. */
  from?: 0 | 1
}

export type Controls = ReturnType<typeof createControls>

/** What tests and demonstrations can make the server do. Each is a POST to `/_/` and its name; `controlsAt` sends it. */
export function createControls({ accounts, faults, salons, sessions, sockets }: Backend) {
  const { slowDown, failNext, goAway } = faults
  return {
    slowDown,
    failNext,
    goAway,

    /** Makes a person's access tokens stale, or her refresh tokens too. */
    expireTokens({ mobile, tokens = 'access' }: { mobile: string; tokens?: 'access' | 'both' }) {
      sessions.expire(accounts.find(mobile), tokens)
    },

    /** Sends a live event to whom the filter fits; answers how many got it. */
    pushEvent: ({ to, event }: { to: Partial<Listener>; event: SocketEvent }) => sockets.pushEvent(to, event),

    /** Sends a push to the phones that a person is signed in on; answers how many got it. */
    sendPush({ mobile, push }: { mobile: string; push: Push }) {
      const devices = sessions.devicesOf(accounts.find(mobile))
      return devices.reduce((sent, device) => sent + sockets.push(device, push), 0)
    },

    /** Declares a model of a merchant's configuration changed, so that the app fetches it again. */
    changeMetadata({ merchantId, model }: { merchantId: Id; model: string }) {
      salons.get(merchantId)?.metadata.touch(model)
    },

    /** The code in the last text message to a mobile. */
    readSms: ({ mobile }: { mobile: string }) => accounts.find(mobile).smsCode?.digits,
  }
}

type Remote<Functions> = {
  [Name in keyof Functions]: Functions[Name] extends (argument: infer Argument) => infer Result
    ? (argument: Argument) => Promise<Awaited<Result>>
    : never
}

/** The controls of a server in another process, by its address. */
export function controlsAt(url: string): Remote<Controls> {
  const call = async (name: string, argument: unknown) => {
    const headers = { 'content-type': 'application/json' }
    const response = await fetch(`${url}/_/${name}`, { method: 'POST', headers, body: JSON.stringify(argument) })
    const { code, message, content } = await response.json()
    if (code !== 'SUCCESS') throw new Error(message)
    return content
  }
  return new Proxy({} as Remote<Controls>, { get: (_, name) => (argument: unknown) => call(String(name), argument) })
}
