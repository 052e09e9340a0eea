import { onScopeDispose, ref, shallowRef } from 'vue'
import { createLiveRoomCode, getGiftCode, getMallCode } from '../calls/promotion'
import { getNow } from '@/core/format/clock'
import { failureText } from '@/core/format/failure-text'
import { toImageUrl } from '@/core/images'
import type { GiftHolding } from '../records/invitation'
import type { LiveRoom, PromotedItem } from '../records/promotion'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { isCancelled } from '@/core/request/failure'
import { message, metadata, wecom } from '@/core/services'
import { whileLoading } from '@/kit/requests/while-loading'
import { drawPoster } from './draw-poster'
import { liveTime } from './live-time'
import { giftDesign, itemDesign, liveDesign, mallDesign, type Sender } from './designs'

type PosterSubject =
  { kind: 'mall' } | { kind: 'item'; item: PromotedItem } | { kind: 'live'; room: LiveRoom } | { kind: 'gift'; holding: GiftHolding }

/**
 * Requests the mini-program code for a poster, and returns the path of its picture. Purchases through this code are credited to the user.
 */
async function getCode(subject: PosterSubject, { id: userId = 0, shopId }: SignedInUser) {
  switch (subject.kind) {
    case 'mall':
      return getMallCode({ type: 'MALL_USER_PROFIT', no: userId, isLimit: 'N' }).then(contentOf)
    case 'item':
      return getMallCode({ type: 'MALL_ITEM_USER_PROFIT', id: subject.item.id, no: userId, isLimit: 'N' }).then(contentOf)
    case 'live':
      return createLiveRoomCode({ ...subject.room })
        .then(contentOf)
        .then(({ mpQrCode }) => mpQrCode)
    case 'gift':
      return getGiftCode({ type: 'MALL_USER_PRESENT', userPresentId: subject.holding.id, userId, userShopId: shopId ?? null }).then(
        contentOf,
      )
  }
}

function createDesign(subject: PosterSubject, sender: Sender) {
  switch (subject.kind) {
    case 'mall':
      return mallDesign(sender)
    case 'item':
      return itemDesign(sender, subject.item)
    case 'live':
      return liveDesign(sender, subject.room, liveTime(subject.room, getNow()))
    case 'gift':
      return giftDesign(sender, subject.holding.present, getComputedStyle(document.documentElement).getPropertyValue('--main-ink').trim())
  }
}

async function createPoster(subject: PosterSubject) {
  const [user, { merchant }] = await Promise.all([metadata.getUser(), metadata.get(['merchant'])])
  const code = await getCode(subject, user).catch(reason => {
    throw { message: failureText(reason, '生成分享二维码失败') }
  })
  const brandName = String((merchant as { brandName?: string }[] | undefined)?.[0]?.brandName ?? '')
  return drawPoster(createDesign(subject, { user, brandName, code: toImageUrl(code) })).catch(reason => {
    console.error(reason)
    throw { message: '网络超时，请稍后再试' }
  })
}

/** Returns the key under which the picture of a poster is kept, or `undefined` if the poster has to be drawn each time. */
function keyOf(subject: PosterSubject) {
  if (subject.kind === 'live') return `live ${subject.room.no}`
  if (subject.kind === 'gift' || !wecom.isQYWX) return undefined
  return subject.kind === 'item' ? `item ${subject.item.id}` : 'mall'
}

/**
 * Draws and shows posters. The caller has to pass the encoded picture of the shown poster to `keepPicture`, so that the poster isn't drawn
 * again the next time.
 */
export function usePoster() {
  /** The shown poster: a canvas if it was just drawn, otherwise the picture that was kept. */
  const poster = shallowRef<HTMLCanvasElement | string>()
  const isOpen = ref(false)
  const pictures = new Map<string, string>()
  let shownKey: string | undefined
  let latest = 0
  // Ignores a poster that is finished after its page has closed.
  onScopeDispose(() => latest++)

  async function show(subject: PosterSubject) {
    const number = ++latest
    shownKey = keyOf(subject)
    poster.value = shownKey && pictures.get(shownKey)
    if (poster.value) return void (isOpen.value = true)
    try {
      const drawn = await whileLoading(createPoster(subject), '正在生成图片...')
      if (number !== latest) return
      poster.value = drawn
      isOpen.value = true
    } catch (reason) {
      if (number === latest && !isCancelled(reason)) message.error(failureText(reason))
    }
  }

  const keepPicture = (picture: string) => void (shownKey && pictures.set(shownKey, picture))
  function forgetPictures(kind: 'item' | 'live') {
    for (const key of pictures.keys()) if (key.startsWith(kind)) pictures.delete(key)
  }

  return { poster, isOpen, show, keepPicture, forgetPictures }
}
