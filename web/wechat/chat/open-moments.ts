import { getShopWechats } from '@/core/calls/wechat-accounts'
import { router } from '@/core/services'
import { whileLoading } from '@/kit/requests/while-loading'
import type { ChatEntry } from '../pages'
import type { ChatPartnerState } from './use-partner'

export async function openMoments({ appId, userWechatId, wechatName }: ChatEntry, { partner, account }: ChatPartnerState) {
  const { shopId, wechatId, remark, nickName } = partner
  let through = { appId, wechatId: userWechatId, nickName: wechatName }
  if (!appId || !userWechatId || !wechatName) {
    const reply = await whileLoading(getShopWechats({ shopId }).catch(() => undefined))
    through = { ...through, ...reply?.content?.shopWechats?.find(({ id }) => id === account) }
  }
  await router.push({
    name: 'wechatMomentDetail',
    params: {
      shopId,
      wechatId,
      appId: through.appId,
      userWechatId: through.wechatId,
      currentShopWechatId: account || undefined,
      wechatName: through.nickName,
      nickName: remark || nickName,
      title: '朋友圈列表',
    },
  })
}
