import { toImageUrl } from '@/core/images'
import type { MallItem } from '@/core/records/items'
import type { CouponActivity } from '../records/script'
import type { WecomMessage } from '@/core/wecom/calls'

/** A card in a chat that opens a page. Pictures are paths on the image host or full addresses. */
interface Card {
  title: string
  description?: string
  picture?: string
  /** Picture that the chat shows if `picture` is missing. */
  cover?: string
}

/** A message from a script or a reminder, before it is sent. */
export type ChatContent =
  | { kind: 'text'; text: string }
  /** `mediaId` is the picture's id in WeCom. */
  | { kind: 'picture'; name: string; picture?: string; mediaId?: string }
  | ({ kind: 'link'; address: string; isMall?: boolean } & Card)
  | ({ kind: 'page'; page: string; isMall?: boolean } & Card)
  | ({ kind: 'product'; page: string; product?: MallItem } & Card)
  | ({ kind: 'coupons'; activity?: CouponActivity } & Card)

export function titleOf(content: ChatContent) {
  if (content.kind === 'text') return ''
  if (content.kind === 'picture') return content.name
  return content.title || (content.kind === 'product' && content.product?.name) || ''
}

export const linkCover = 'v17/wxwork/sidebar_default/link_bg.png'
export const couponCover = 'v17/wxwork/sidebar_default/coupon_activity.png'

export const productPage = (id: unknown) =>
  `/pagesA/mall/detail/index.html?query=${encodeURIComponent(JSON.stringify({ id: String(id ?? '') }))}`
const couponPage = '/pagesB/couponPage/activity.html'

/** `appid` is the id of the merchant's mini program. */
export function toChatMessage(content: ChatContent, appid: string): WecomMessage {
  const toPageCard = ({ title, picture, cover }: Card, page: string): WecomMessage => ({
    msgtype: 'miniprogram',
    miniprogram: { appid, title, imgUrl: toImageUrl(picture || cover), page },
  })

  switch (content.kind) {
    case 'text':
      return { msgtype: 'text', text: { content: content.text } }
    case 'picture':
      return { msgtype: 'image', image: { mediaid: content.mediaId ?? '' } }
    case 'link': {
      const { title, description: desc = '', picture, cover, address: link } = content
      return { msgtype: 'news', news: { title, imgUrl: toImageUrl(picture || cover), desc, link } }
    }
    case 'page':
    case 'product':
      return toPageCard(content, content.page)
    case 'coupons':
      return toPageCard(content, couponPage)
  }
}
