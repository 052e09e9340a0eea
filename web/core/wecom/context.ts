import type { MetadataStore } from '../metadata/store'
import { once } from '../once'
import type { ManagerRole } from '../records/staff'
import type { RequestClient } from '../request/client'
import type { Session } from '../session/session'
import type { StorageWrapper } from '../storage'
import type { Id } from '../wire'
import type { WecomCallName, WecomCalls } from './calls'
import { outsideWecom } from './failure'

export interface WecomNeeds {
  db: StorageWrapper
  metadata: MetadataStore
  request: RequestClient
  session: Session
}

export interface WecomLoginResult {
  code: string
  content?: unknown
  message: string
  login?: boolean
  /** Whether WeCom or the merchant server refused the sign-in, so that trying again won't help. */
  isRefused?: boolean
}

export interface WecomLoginOptions {
  userId?: Id
  positionNo?: ManagerRole
}

/** The arguments of a WeCom function. They can be left out if it needs none. */
type Given<Name extends WecomCallName> =
  Record<string, never> extends Parameters<WecomCalls[Name]>[0]
    ? [args?: Parameters<WecomCalls[Name]>[0]]
    : [args: Parameters<WecomCalls[Name]>[0]]

/** Signs users in through WeCom and calls functions of the WeCom app, if the web app runs inside it. */
export function createWecom(needs: WecomNeeds) {
  const isQYWX = /wxwork/i.test(navigator.userAgent)

  const signIn = once(() => import('./sign-in').then(module => module.createSignIn(needs)))
  const client = once(() => import('./client').then(module => module.createWecomClient(needs.request)))

  return {
    isQYWX,

    /**
     * Calls a function of the WeCom app. Rejects with a `WecomFailure` if the call fails, isn't allowed, takes too
     * long, or the user cancels:
     *
     *     const { entry } = await wecom.ask('getContext')
     */
    async ask<Name extends WecomCallName>(name: Name, ...[args]: Given<Name>) {
      if (!isQYWX) throw outsideWecom
      return (await client()).ask(name, args ?? {})
    },

    /** Signs in the WeCom user. Never settles if the browser has to open WeCom's authorisation page first. Outside WeCom, does nothing. */
    async startWecomSession() {
      if (!isQYWX) return
      const [start, wecomClient, wecomSignIn] = await Promise.all([import('./start'), client(), signIn()])
      await start.startWecomSession({ ...needs, client: wecomClient, signIn: wecomSignIn })
    },
    /**
     * Signs in a WeCom user as the employee in `options`. Without `userId`, uses the role that `chooseWecomRole` returns. Shows no error:
     * `login` in the result says whether the sign-in was successful, and `message` why it wasn't.
     */
    loginWithWeComUserId: async (wecomUserId: string, options?: WecomLoginOptions) =>
      (await signIn()).loginWithWeComUserId(wecomUserId, options),
    /** Loads and stores the roles that the WeCom user can change to. If loading fails, the stored roles stay. */
    loadRoles: async (wecomUserId: string) => (await signIn()).loadRoles(wecomUserId),
  }
}

export type WecomContext = ReturnType<typeof createWecom>
