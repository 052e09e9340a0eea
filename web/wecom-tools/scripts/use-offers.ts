import { computed } from 'vue'
import { getCouponActivities } from '../calls/scripts'
import { useModel } from '@/core/metadata/use-model'
import type { Material, ScriptPart, ScriptPartKind } from '../records/script'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import { showSideFailure } from '@/kit/requests/show-failure'
import { useLatest } from '@/kit/requests/use-latest'
import { whileLoading } from '@/kit/requests/while-loading'
import { couponCover, linkCover, productPage, type ChatContent } from '../sending/chat-content'

export const toPart = ({ msgType, ext }: Material): ScriptPart => ({ ...ext, msgType })

/** Loads the products and coupon activities that scripts and materials refer to by id. */
export function useOffers() {
  const mallItems = useModel('mallItem')
  const { answer, failure, loadUnlessRunning } = useLatest(async () => contentOf(await getCouponActivities({ optType: 'queryAll' })))
  async function loadActivities() {
    await loadUnlessRunning()
    showSideFailure(failure.value)
  }
  void loadActivities()

  /** Loads the products and coupon activities that these parts refer to, because messages contain their names. */
  async function waitForOffers(parts: readonly ScriptPart[]) {
    const refersTo = (kind: ScriptPartKind) => parts.some(({ msgType }) => msgType === kind)
    if (refersTo('COUPON_ACTIVITY') && !answer.value) await whileLoading(loadUnlessRunning())
    if (refersTo('COUPON_ACTIVITY') && !answer.value) throw { message: failure.value }
    // If the server refuses, `get` resolves without the products.
    if (refersTo('MALL_ITEM') && !(await metadata.get(['mallItem'])).mallItem) throw { message: '商品加载失败，请重试' }
    return true
  }

  const byId = <Row extends { id: number }>(rows: readonly Row[] = []) => new Map(rows.map(row => [String(row.id), row]))
  const products = computed(() => byId(mallItems.value))
  const activities = computed(() => byId(answer.value))

  const offerIdOf = ({ content }: ScriptPart) => String(Array.isArray(content) ? (content[0] ?? '') : '')
  const findProduct = (part: ScriptPart) => products.value.get(offerIdOf(part))

  /**
   * Converts a part of a script to a message. The title of a message about a product or coupon activity is empty until these have loaded
   * (see `waitForOffers`).
   */
  function readPart(part: ScriptPart): ChatContent | undefined {
    const { msgType, subMsgType, content, title = '', desc: description, link = '', imgUrl: picture, name = '', mediaid } = part
    switch (msgType) {
      case 'text':
        return { kind: 'text', text: typeof content === 'string' ? content : '' }
      case 'image':
        return { kind: 'picture', name, picture, mediaId: mediaid }
      case 'news':
        return {
          ...(subMsgType === 'miniprogram' ? { kind: 'page', page: link } : { kind: 'link', address: link, isMall: subMsgType === 'MALL' }),
          title,
          description,
          picture,
          cover: linkCover,
        }
      case 'MALL_ITEM': {
        const product = findProduct(part)
        return { kind: 'product', product, title: product?.name ?? '', picture: product?.images?.[0], page: productPage(offerIdOf(part)) }
      }
      case 'COUPON_ACTIVITY': {
        const activity = activities.value.get(offerIdOf(part))
        return { kind: 'coupons', activity, title: activity?.name || (answer.value ? '未知名称' : ''), picture, cover: couponCover }
      }
    }
  }

  return { readPart, findProduct, refresh: loadActivities, waitForOffers }
}

export type Offers = ReturnType<typeof useOffers>
