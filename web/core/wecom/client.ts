import * as client from '@wecom/jssdk'
import { parseJson } from '../json'
import { getRootURL } from '../start-address'
import { configNames } from './config-names'
import type { WecomAnswer, WecomCall, WecomContext, WecomJsapiSign, WecomNeeds } from './context'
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

/** Asks WeCom's client and waits for what it says, whether it did it or not. */
async function invoke(name: string, args: object = {}) {
  const answer = await client.invoke<WecomAnswer>(name, args).catch((refusal: WecomAnswer) => refusal)
  answer.err_msg ??= answer.errMsg
  return answer
}

const isOk = (answer: WecomAnswer) => !!answer.err_msg?.includes(':ok')

/** Introduces the page to WeCom's client, which then lets it use what the context offers. */
export async function setupWecomContext(context: WecomContext, needs: Pick<WecomNeeds, 'request'>) {
  for (const name of invokeNames) {
    context[name] = async ({ success, fail, complete, ...args }: WecomCall = {}) => {
      if (!context.checkH5ApiResult[name]) return
      const answer = await invoke(name, args)
      const tell = isOk(answer) ? success : fail
      tell?.(answer)
      complete?.(answer)
    }
  }
  const fail = (reason: unknown) => Object.assign(context, { wxworkSignError: true, signErrorReason: reason })
  try {
    const sign = await getJsapiSignContent(needs)
    if (!sign) return fail('获取签名信息失败')
    context.signConfigResult = sign
    const own = Object.entries(client).filter(([name, member]) => typeof member === 'function' && !(name in context))
    Object.assign(context, Object.fromEntries(own))
    return await introduce(context, sign)
  } catch {
    return fail('获取签名信息错误')
  }
}

async function introduce(context: WecomContext, sign: WecomJsapiSign) {
  const { corpid, agentid, timestamp, nonceStr, signature, agentSignature } = sign
  client.register({
    corpId: corpid,
    agentId: agentid,
    jsApiList: configNames,
    getConfigSignature: () => ({ timestamp, nonceStr, signature }),
    getAgentConfigSignature: () => ({ timestamp, nonceStr, signature: agentSignature }),
  })
  const refusal = await client.ensureCorpConfigReady().then(() => undefined, (reason: unknown) => reason)
  if (refusal) return Object.assign(context, { wxworkSignError: true, signErrorReason: refusal })

  await client.ensureAgentConfigReady().catch((reason: WecomAnswer) => {
    if (/function ?not ?exist/i.test(reason.errMsg ?? '')) alert('版本过低请升级')
  })
  const answer = await invoke('checkJsApi', { jsApiList: invokeNames })
  // Some clients answer with the map as a text.
  const allowed = typeof answer.checkResult === 'string' ? parseJson(answer.checkResult) : answer.checkResult
  const signErrorReason = isOk(answer) ? '' : answer
  const checkH5ApiResult = (allowed ?? {}) as Record<string, boolean>
  return Object.assign(context, { checkH5ApiResult, wxworkSignError: !isOk(answer), signErrorReason })
}
