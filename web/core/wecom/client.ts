import { parseJson } from '../json'
import { getRootURL } from '../start-address'
import { configNames } from './config-names'
import type { WecomAnswer, WecomCall, WecomContext, WecomJsapiSign, WecomNeeds } from './context'
import { loadInterface, type WecomInterface } from './interface'
import { invokeNames } from './names'
import { beforeSignIn } from './sign-in'

/** The server's signature for this page; nothing when it can't be had. */
export async function getJsapiSignContent({ request }: Pick<WecomNeeds, 'request'>) {
  const reply = await request<WecomJsapiSign | null>({
    url: 'wecom/{merchantId}/jsapi_sign',
    params: { url: getRootURL() },
    ...beforeSignIn,
  })
  return reply.code === 'SUCCESS' && reply.content ? reply.content : undefined
}

const isOk = (answer: WecomAnswer) => !!(answer.err_msg ?? answer.errMsg)?.includes(':ok')

/** Introduces the page to WeCom's client, which then lets it use what the context offers. */
export async function setupWecomContext(context: WecomContext, needs: Pick<WecomNeeds, 'request'>) {
  const fail = (reason: unknown) => Object.assign(context, { wxworkSignError: true, signErrorReason: reason })
  try {
    const sign = await getJsapiSignContent(needs)
    if (!sign) return fail('获取签名信息失败')
    context.signConfigResult = sign
    const client = await loadInterface()
    offerFunctions(context, client)
    return await introduce(context, client, sign)
  } catch {
    return fail('获取签名信息错误')
  }
}

function offerFunctions(context: WecomContext, client: WecomInterface) {
  for (const name of invokeNames) {
    context[name] = ({ success, fail, complete, ...args }: WecomCall = {}) => {
      if (!context.checkH5ApiResult[name]) return
      client.invoke(name, args, answer => {
        const tell = isOk(answer) ? success : fail
        tell?.(answer)
        complete?.(answer)
      })
    }
  }
  const own = Object.entries(client).filter(([name, member]) => typeof member === 'function' && !(name in context))
  Object.assign(context, Object.fromEntries(own))
}

/** A client function that answers through callbacks, as a promise of its answer, whichever it is. */
const answerOf = (ask: (outcome: Record<'success' | 'fail', (answer: WecomAnswer) => void>) => void) =>
  new Promise<WecomAnswer>(resolve => ask({ success: resolve, fail: resolve }))

async function introduce(context: WecomContext, client: WecomInterface, sign: WecomJsapiSign) {
  const { corpid, agentid, timestamp, nonceStr, signature, agentSignature } = sign
  const refusal = await new Promise<WecomAnswer | undefined>(resolve => {
    client.ready(() => resolve(undefined))
    client.error(resolve)
    const page = { timestamp, nonceStr, signature, jsApiList: configNames }
    client.config({ beta: true, debug: false, appId: corpid, ...page })
  })
  if (refusal) return Object.assign(context, { wxworkSignError: true, signErrorReason: refusal })

  const agent = { corpid, agentid, timestamp, nonceStr, signature: agentSignature, jsApiList: configNames }
  const admitted = await answerOf(outcome => client.agentConfig({ ...agent, ...outcome }))
  if (admitted.errMsg?.includes('function not exist')) alert('版本过低请升级')

  const answer = await answerOf(outcome => client.checkJsApi({ jsApiList: invokeNames, ...outcome }))
  // Some clients answer with the map as a text.
  const allowed = typeof answer.checkResult === 'string' ? parseJson(answer.checkResult) : answer.checkResult
  const signErrorReason = isOk(answer) ? '' : answer
  const checkH5ApiResult = (allowed ?? {}) as Record<string, boolean>
  return Object.assign(context, { checkH5ApiResult, wxworkSignError: !isOk(answer), signErrorReason })
}
