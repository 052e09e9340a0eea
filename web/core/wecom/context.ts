import type { MetadataStore } from '../metadata/store'
import type { ManagerRole } from '../records/staff'
import type { RequestClient } from '../request/client'
import type { Session } from '../session/session'
import type { StorageWrapper } from '../storage'
import type { Id } from '../wire'
import type { WecomCallName, WecomCalls } from './calls'
import type { WecomClient } from './client'
import { outsideWecom } from './failure'
import type { createSignIn } from './sign-in'

export interface WecomNeeds {
  db: StorageWrapper
  metadata: MetadataStore
  request: RequestClient
  session: Session
}

/** The result of a sign-in through WeCom. */
export interface WecomLoginResult {
  code: string
  content?: unknown
  message: string
  /** Whether a user is signed in now. */
  login?: boolean
  /** Whether WeCom or the merchant's server has refused; another try wouldn't help. */
  isRefused?: boolean
}

export interface WecomLoginOptions {
  /** Signs in only as this employee, in one of their positions. */
  userId?: Id
  positionNo?: ManagerRole
}

/** Calls without arguments can leave them out. */
type Given<Name extends WecomCallName> =
  Record<string, never> extends Parameters<WecomCalls[Name]>[0] ? [args?: Parameters<WecomCalls[Name]>[0]] : [args: Parameters<WecomCalls[Name]>[0]]

/** WeCom, if the app runs inside it: calls to its client, and the sign-in with the user's WeCom identity. */
export function createWecom(needs: WecomNeeds) {
  // The error page shows why the sign-in has failed, when no user is signed in.
  needs.db.keepOnSignOut('setupError')
  const isQYWX = /wxwork/i.test(navigator.userAgent)

  // Only users of WeCom load the code for it.
  let loadingSignIn: Promise<ReturnType<typeof createSignIn>> | undefined
  const signIn = () => (loadingSignIn ??= import('./sign-in').then(module => module.createSignIn(needs)))
  let loadingClient: Promise<WecomClient> | undefined
  const client = () => (loadingClient ??= import('./client').then(module => module.createWecomClient(needs.request)))

  return {
    isQYWX,

    /**
     * Calls a function of WeCom's client. It always ends: if it fails, isn't allowed, isn't answered in time or the user
     * cancels, it rejects with a `WecomFailure`, whose message `showFailure` shows.
     *
     *     const { entry } = await wecom.ask('getContext')
     */
    async ask<Name extends WecomCallName>(name: Name, ...[args]: Given<Name>) {
      if (!isQYWX) throw outsideWecom
      return (await client()).ask(name, args ?? {})
    },

    /**
     * Signs in the WeCom user, and introduces the page to the client in the meantime. It never ends if the browser leaves for
     * WeCom's authorisation page.
     */
    async startWecomSession() {
      if (!isQYWX) return
      const [start, wecomClient, wecomSignIn] = await Promise.all([import('./start'), client(), signIn()])
      await start.startWecomSession({ ...needs, client: wecomClient, signIn: wecomSignIn })
    },
    loginWithWeComUserId: async (wecomUserId: string, options?: WecomLoginOptions) =>
      (await signIn()).loginWithWeComUserId(wecomUserId, options),
    /** Loads the roles that the WeCom user can change to. */
    loadRoles: async (wecomUserId: string) => (await signIn()).loadRoles(wecomUserId),
  }
}

export type WecomContext = ReturnType<typeof createWecom>
