import { isRecord, parseJson } from '../json'
import { once } from '../once'
import type { RequestClient } from '../request/client'
import { getRootURL } from '../start-address'
import { timeLimits, type WecomCallName, type WecomCalls } from './calls'
import { configNames } from './config-names'
import { notAllowed, notRegistered, readFailure, unanswered } from './failure'
import { loadInterface, type WecomAnswer } from './interface'
import { signInRequestFlags } from './sign-in'

/** The server's signature for this page. WeCom requires it before the page can call its functions. */
export interface WecomJsapiSign {
  corpid: string
  authCorpId?: string
  agentid: string
  timestamp: number | string
  nonceStr: string
  signature: string
  agentSignature: string
}

export async function getJsapiSignContent(request: RequestClient) {
  const reply = await request<WecomJsapiSign | null>({
    url: 'wecom/{merchantId}/jsapi_sign',
    params: { url: getRootURL() },
    ...signInRequestFlags,
  })
  return reply.code === 'SUCCESS' && reply.content ? reply.content : undefined
}

function withTimeout<Value>(seconds: number, promise: Promise<Value>) {
  let timer: ReturnType<typeof setTimeout>
  const end = new Promise<never>((_, reject) => (timer = setTimeout(() => reject(unanswered), seconds * 1000)))
  return Promise.race([promise, end]).finally(() => clearTimeout(timer))
}

const waitForOutcome = (ask: (outcome: Record<'success' | 'fail', (answer: WecomAnswer) => void>) => void) =>
  new Promise<WecomAnswer>(resolve => ask({ success: resolve, fail: resolve }))

const isOk = (answer: WecomAnswer) => !!(answer.err_msg ?? answer.errMsg)?.includes(':ok')

/**
 * Registers the page with the WeCom app. `allowed` says which functions the page can call, such as `{ getContext: true }`. If WeCom doesn't
 * answer, the promise stays pending, so the caller needs a time limit.
 */
async function registerPage(request: RequestClient) {
  const [sign, client] = await Promise.all([getJsapiSignContent(request), loadInterface()])
  if (!sign) throw notRegistered
  const { corpid, agentid, timestamp, nonceStr, signature, agentSignature } = sign
  await new Promise<void>((resolve, reject) => {
    client.ready(resolve)
    client.error(() => reject(notRegistered))
    client.config({ beta: true, debug: false, appId: corpid, timestamp, nonceStr, signature, jsApiList: configNames })
  })
  const agent = { corpid, agentid, timestamp, nonceStr, signature: agentSignature, jsApiList: configNames }
  const admitted = await waitForOutcome(outcome => client.agentConfig({ ...agent, ...outcome }))
  if (admitted.errMsg?.includes('function not exist')) alert('版本过低请升级')

  const answer = await waitForOutcome(outcome => client.checkJsApi({ jsApiList: Object.keys(timeLimits), ...outcome }))
  if (!isOk(answer)) throw notRegistered
  const allowed = typeof answer.checkResult === 'string' ? parseJson(answer.checkResult) : answer.checkResult
  return { client, allowed: isRecord(allowed) ? allowed : {} }
}

const registrationTimeout = 10

/**
 * Creates the client that calls functions of the WeCom app. Its first call registers the page with WeCom; if that fails, the next call
 * tries again.
 */
export function createWecomClient(request: RequestClient) {
  const whenRegistered = once(() => withTimeout(registrationTimeout, registerPage(request)))

  return {
    whenRegistered,

    async ask<Name extends WecomCallName>(name: Name, args: object): Promise<ReturnType<WecomCalls[Name]>> {
      const { client, allowed } = await whenRegistered()
      if (!allowed[name]) throw notAllowed
      const answered = new Promise<WecomAnswer>(resolve => client.invoke(name, args, resolve)).then(answer => {
        if (!isOk(answer)) throw readFailure(answer)
        return answer as ReturnType<WecomCalls[Name]>
      })
      return withTimeout(timeLimits[name], answered).catch(reason => {
        throw reason === unanswered ? { ...unanswered, lateAnswer: answered } : reason
      })
    },
  }
}

export type WecomClient = ReturnType<typeof createWecomClient>
