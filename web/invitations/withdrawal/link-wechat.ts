import { createLinkingAddress } from '../calls/promotion'
import type { SignedInUser } from '@/core/records/staff'
import { isApp } from '@/core/phone/is-app'
import { explainMissingWechat } from '@/core/phone/wechat-link'
import { contentOf } from '@/core/request/content-of'
import { environment, message } from '@/core/services'
import { isSecureAddress, toSecureOrigin, setting } from '@/core/settings'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'

/** The environment's name for the mini program, by the index that `getEnvFunc` returns. */
const environmentNames = ['', 'stg', 'dev', 'dev', 'dev']

const isWechat = (address: string) => /^weixin:\/\//i.test(address)

export async function openWechatLinking({ merchantId, id, name, mobile }: SignedInUser) {
  const environmentName = environmentNames[environment.getEnvFunc()] ?? ''
  const hosts = setting('linkingHosts') || []
  const host = toSecureOrigin(hosts[['', 'stg', 'dev'].indexOf(environmentName)] ?? '')
  const user = encodeURIComponent([merchantId, id, name, mobile].map(field => field ?? '').join('|'))
  const request = createLinkingAddress({
    h5Url: `${host}/jump-mp-tixian.html?urlScheme=`,
    path: 'pages/qyr/binding',
    query: `qyr=${user}${environmentName && `&dev=${environmentName}`}`,
    type: 'USER_WITHDRAW',
  })
  const address = await showFailure(whileLoading(request.then(contentOf)))
  if (!address) return
  if (!isWechat(address) && !isSecureAddress(address)) return message.error('该网址不安全，无法打开')
  // Safari only opens a new window directly after a tap, not after a request. The address then replaces the app.
  if (!window.open(address, '_system') && !isApp()) location.href = address
  if (isWechat(address)) explainMissingWechat()
}
