import type { MetadataStore } from '../metadata/store'
import type { ManagerRole } from '../records/staff'
import type { RequestClient } from '../request/client'
import type { Session } from '../session/session'
import type { StorageWrapper } from '../storage'
import type { Id } from '../wire'
import { invokeNames, type InvokeName } from './names'
import type { createSignIn } from './sign-in'

export interface WecomNeeds {
  db: StorageWrapper
  metadata: MetadataStore
  request: RequestClient
  session: Session
}

/** The client's answer; `err_msg` ends in ":ok" when it did what it was asked. */
export interface WecomAnswer {
  err_msg?: string
  errMsg?: string
  code?: string
  [field: string]: unknown
}

/** Arguments of a client function, and whom to tell how it went. */
export interface WecomCall {
  success?: (answer: WecomAnswer) => void
  fail?: (answer: WecomAnswer) => void
  complete?: (answer: WecomAnswer) => void
  [argument: string]: unknown
}

type WecomFunctions = Record<InvokeName, (call?: WecomCall) => void>

/** The server's signature for this page, with which it introduces itself to WeCom's client. */
export interface WecomJsapiSign {
  corpid: string
  authCorpId?: string
  agentid: string
  timestamp: number | string
  nonceStr: string
  signature: string
  agentSignature: string
}

/** How a sign-in through WeCom went; `login` when somebody is signed in now. */
export interface WecomLoginResult {
  code: string
  content?: unknown
  message: string
  login?: boolean
  /** WeCom or the merchant's server has said no; another try would not help. */
  isRefused?: boolean
}

export interface WecomLoginOptions {
  /** Sign in as this staff user and as nobody else, in one of her positions. */
  userId?: Id
  positionNo?: ManagerRole
}

const outside = { code: 'QYR_FAIL', errMsg: 'Cannot run in an environment outside of wxwork' }

/** Whether the app runs inside WeCom, what WeCom's client can do for it there, and the sign-in by WeCom identity. */
export function createWecom(needs: WecomNeeds) {
  // The error page tells what has gone wrong, when nobody is signed in.
  needs.db.keep('setupError')
  const isQYWX = /wxwork/i.test(navigator.userAgent)

  const state = {
    isQYWX,
    isH5: true,
    signConfigResult: {} as Partial<WecomJsapiSign>,
    /** Which client functions WeCom allows this page. The others do nothing. */
    checkH5ApiResult: {} as Record<string, boolean>,
    wxworkSignError: false,
    signErrorReason: '' as unknown,
  }
  const functions = Object.fromEntries(
    invokeNames.map(name => [
      name,
      isQYWX ? () => undefined : ({ fail, complete }: WecomCall = {}) => (fail ?? complete)?.({ ...outside }),
    ]),
  ) as WecomFunctions

  let loading: Promise<ReturnType<typeof createSignIn>> | undefined
  /** Only those who come through WeCom load what signs them in. */
  const signIn = () => (loading ??= import('./sign-in').then(module => module.createSignIn(needs)))

  const context = Object.assign(state, functions, {
    /**
     * Inside WeCom: introduces the page to the client and signs in whom WeCom knows. It never ends when the browser
     * leaves for WeCom's authorisation.
     */
    async startWecomSession() {
      if (!isQYWX) return
      const { startWecomSession } = await import('./start')
      await startWecomSession({ ...needs, context, signIn: await signIn() })
    },
    loginWithWeComUserId: async (wecomUserId: string, options?: WecomLoginOptions) =>
      (await signIn()).loginWithWeComUserId(wecomUserId, options),
  })
  return context
}

export type WecomContext = ReturnType<typeof createWecom>
