import { isRecord, parseJson } from '../json'
import type { RequestClient } from '../request/client'
import { getRootURL } from '../start-address'
import { timeLimits, type WecomCallName, type WecomCalls } from './calls'
import { configNames } from './config-names'
import { notAllowed, notIntroduced, readFailure, unanswered } from './failure'
import { loadInterface, type WecomAnswer, type WecomInterface } from './interface'
import { beforeSignIn } from './sign-in'

/** The server's signature of this page's address, with which the page introduces itself to the client. */
export interface WecomJsapiSign {
  corpid: string
  authCorpId?: string
  agentid: string
  timestamp: number | string
  nonceStr: string
  signature: string
  agentSignature: string
}

/** Loads the server's signature for this page. `undefined` if there is none. */
export async function getJsapiSignContent(request: RequestClient) {
  const reply = await request<WecomJsapiSign | null>({
    url: 'wecom/{merchantId}/jsapi_sign',
    params: { url: getRootURL() },
    ...beforeSignIn,
  })
  return reply.code === 'SUCCESS' && reply.content ? reply.content : undefined
}

/** Rejects if nothing has arrived after some seconds. */
function within<Value>(seconds: number, promise: Promise<Value>) {
  let timer: ReturnType<typeof setTimeout>
  const end = new Promise<never>((_, reject) => (timer = setTimeout(() => reject(unanswered), seconds * 1000)))
  return Promise.race([promise, end]).finally(() => clearTimeout(timer))
}

/** Resolves with the client's answer, whether the call succeeded or not. */
const answerOf = (ask: (outcome: Record<'success' | 'fail', (answer: WecomAnswer) => void>) => void) =>
  new Promise<WecomAnswer>(resolve => ask({ success: resolve, fail: resolve }))

const isOk = (answer: WecomAnswer) => !!(answer.err_msg ?? answer.errMsg)?.includes(':ok')

/** Introduces the page to the client, and returns it with the names of the calls that the page may use. */
async function introduce(request: RequestClient) {
  const [sign, client] = await Promise.all([getJsapiSignContent(request), loadInterface()])
  if (!sign) throw notIntroduced
  const { corpid, agentid, timestamp, nonceStr, signature, agentSignature } = sign
  await new Promise<void>((resolve, reject) => {
    client.ready(resolve)
    client.error(() => reject(notIntroduced))
    client.config({ beta: true, debug: false, appId: corpid, timestamp, nonceStr, signature, jsApiList: configNames })
  })
  const agent = { corpid, agentid, timestamp, nonceStr, signature: agentSignature, jsApiList: configNames }
  const admitted = await answerOf(outcome => client.agentConfig({ ...agent, ...outcome }))
  if (admitted.errMsg?.includes('function not exist')) alert('版本过低请升级')

  const answer = await answerOf(outcome => client.checkJsApi({ jsApiList: Object.keys(timeLimits), ...outcome }))
  if (!isOk(answer)) throw notIntroduced
  // Some versions of WeCom return the result as JSON text.
  const allowed = typeof answer.checkResult === 'string' ? parseJson(answer.checkResult) : answer.checkResult
  return { client, allowed: isRecord(allowed) ? allowed : {} }
}

const seconds = 10

/** WeCom's client. The page is introduced to it at the first call, and again after a failure. */
export function createWecomClient(request: RequestClient) {
  let introduction: Promise<{ client: WecomInterface; allowed: Record<string, unknown> }> | undefined

  const whenIntroduced = () => (introduction ??= within(seconds, introduce(request)).catch(reason => {
    introduction = undefined
    throw reason
  }))

  return {
    whenIntroduced,

    async ask<Name extends WecomCallName>(name: Name, args: object): Promise<ReturnType<WecomCalls[Name]>> {
      const { client, allowed } = await whenIntroduced()
      if (!allowed[name]) throw notAllowed
      const answer = await within(timeLimits[name], new Promise<WecomAnswer>(resolve => client.invoke(name, args, resolve)))
      if (!isOk(answer)) throw readFailure(answer)
      return answer as ReturnType<WecomCalls[Name]>
    },
  }
}

export type WecomClient = ReturnType<typeof createWecomClient>
