import { encodeQR } from 'qr'
import type { PosterCodeType } from '@/invitations/calls/promotion'
import type { Id } from '@/core/wire'
import { drawPng } from '../sign-in/captcha/png'
import type { Salon } from '../salon/salon'
import { perSalon } from '../salon/salon'
import type { Uploads } from '../uploads'
import { staffGiftsOf } from './gifts'
import { mallItems } from './mall'

/** What customers get when they scan the QR code on a poster. `userId` is the employee who earns the commission. */
export type Offer =
  | { kind: 'gift'; userId: Id; holdingId: Id }
  | { kind: 'mall' | 'page'; userId: Id }
  | { kind: 'item'; userId: Id; itemId: Id }
  | { kind: 'live'; userId: Id; room: string }

const pixelsPerModule = 10

interface PosterCode {
  offer: Offer
  path: string
}

/** QR codes of posters, by the text that a phone reads from them. */
export const posterCodesOf = perSalon(() => new Map<string, PosterCode>())

/** Returns the path, on the image host, of a picture with the QR code for an offer. Draws the picture only if it isn't stored yet. */
export function drawPosterCode(salon: Salon, uploads: Uploads, offer: Offer) {
  const codes = posterCodesOf(salon)
  const text = `https://quorvia.invalid/m/${salon.id}/${Object.values(offer).join('-')}`
  const known = codes.get(text)
  if (known && uploads.find(known.path)) return known.path
  const modules = encodeQR(text, 'raw', { ecc: 'medium', border: 2 })
  const width = modules.length * pixelsPerModule
  const picture = drawPng(width, width, (x, y) => {
    const shade = modules[Math.floor(y / pixelsPerModule)]![Math.floor(x / pixelsPerModule)] ? 0 : 255
    return [shade, shade, shade, 255]
  })
  const path = uploads.keep(Buffer.from(picture.split(',')[1]!, 'base64'), salon.id, { userId: offer.userId })
  codes.set(text, { offer, path })
  return path
}

export function readOffer(salon: Salon, query: Partial<Record<string, string>>, userId: Id): Offer | undefined {
  const [holdingId, itemId] = [Number(query.userPresentId), Number(query.id)]
  const types: Record<PosterCodeType, Offer | false> = {
    MALL_USER_PRESENT: staffGiftsOf(salon).get(holdingId)?.userId === userId && { kind: 'gift', userId, holdingId },
    MALL_USER_PROFIT: { kind: 'mall', userId },
    MALL_ITEM_USER_PROFIT: mallItems.some(({ id }) => id === itemId) && { kind: 'item', userId, itemId },
  }
  return (Object.hasOwn(types, query.type ?? '') && types[query.type as PosterCodeType]) || undefined
}
