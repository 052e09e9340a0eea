import { toImageUrl } from '@/core/images'
import type { Gift } from '../records/invitation'
import type { LiveRoom, PromotedItem } from '../records/promotion'
import type { SignedInUser } from '@/core/records/staff'
import { avatarColour } from '@/kit/avatar/colour'
import { money } from '@/core/format/amounts'
import type { Box, PosterDesign, PosterView } from './design-types'

/** Texts and pictures about the sender of a poster. `code` is the address of the QR code that customers scan. */
export interface Sender {
  user: SignedInUser
  brandName: string
  code: string
}

const [width, height] = [750, 1342]
const grey = '#767b85'
const centredBox = (top: number, height: number): Box => ({ left: 32, top, width: 686, height })

function avatar(
  { id, name = '', avatar }: Pick<SignedInUser, 'id' | 'name' | 'avatar'>,
  left: number,
  top: number,
  size: number,
): PosterView[] {
  const box = { left, top, width: size, height: size }
  const initial = [...name.trim()][0] ?? ''
  return [
    { ...box, type: 'box', background: avatarColour(id), radius: size },
    { ...box, type: 'text', text: initial, size: size * 0.4, color: '#fff', isBold: true, align: 'center' },
    ...(avatar ? [{ ...box, type: 'picture' as const, url: toImageUrl(avatar), radius: size, isOptional: true }] : []),
  ]
}

/** Returns a mini-program code with a white background, which is larger than the code by `margin` on each side. */
function codeViews(url: string, { left, top, width, height }: Box, margin = 12): PosterView[] {
  return [
    {
      type: 'box',
      left: left - margin,
      top: top - margin,
      width: width + 2 * margin,
      height: height + 2 * margin,
      background: '#fff',
      radius: 16,
    },
    { type: 'picture', left, top, width, height, url },
  ]
}

export const mallDesign = ({ user, brandName, code }: Sender): PosterDesign => ({
  width,
  height,
  background: '#f3f3f3',
  views: [
    { type: 'picture', left: 0, top: 0, width, height, url: toImageUrl('mall/app/share_mall.jpg') },
    { type: 'box', left: 303, top: 220, width: 144, height: 144, radius: 144, background: '#fff' },
    ...avatar(user, 309, 226, 132),
    { type: 'text', ...centredBox(370, 44), text: user.name ?? '', size: 38, isBold: true, align: 'center' },
    { type: 'text', ...centredBox(426, 32), text: brandName, size: 28, color: grey, align: 'center' },
    ...codeViews(code, { left: 207, top: 698, width: 336, height: 336 }),
    { type: 'text', ...centredBox(1214, 32), text: `${brandName}·线上商城`, size: 28, isBold: true, align: 'center' },
    { type: 'text', ...centredBox(1258, 28), text: '欢迎您的光临哟', size: 24, align: 'center' },
  ],
})

export const itemDesign = ({ user, brandName, code }: Sender, { name, images, price, originalPrice }: PromotedItem): PosterDesign => ({
  width,
  height,
  background: '#eef0f4',
  views: [
    ...avatar(user, 32, 34, 92),
    { type: 'text', left: 148, top: 52, width: 540, height: 32, text: `${brandName}·${user.name ?? ''}`, size: 28 },
    { type: 'box', left: 148, top: 112, width: 548, height: 124, background: '#fff', radius: 10 },
    { type: 'text', left: 164, top: 128, width: 516, height: 92, lines: 2, text: '给亲推荐门店抢手好物，价格优惠，欲购从速哦…', size: 32 },
    { type: 'box', left: 32, top: 278, width: 686, height: 1032, background: '#fff', radius: 20 },
    { type: 'box', left: 76, top: 316, width: 600, height: 600, background: '#f7f8fa', radius: 16 },
    images?.[0]
      ? { type: 'picture', left: 76, top: 316, width: 600, height: 600, url: toImageUrl(images[0]), radius: 16 }
      : {
          type: 'text',
          left: 106,
          top: 316,
          width: 540,
          height: 600,
          text: brandName,
          size: 72,
          color: '#c3c8d2',
          isBold: true,
          align: 'center',
          shrinks: true,
        },
    { type: 'text', left: 76, top: 950, width: 600, height: 44, text: name, size: 38, isBold: true },
    {
      type: 'text',
      left: 76,
      top: 1094,
      width: 158,
      height: 56,
      text: money(price),
      size: 48,
      color: '#f15454',
      isBold: true,
      shrinks: true,
    },
    ...(originalPrice && originalPrice > (price ?? 0)
      ? [
          {
            type: 'text' as const,
            left: 76,
            top: 1156,
            width: 158,
            height: 28,
            text: `原价${money(originalPrice)}`,
            size: 24,
            color: grey,
            isStruckThrough: true,
            shrinks: true,
          },
        ]
      : []),
    { type: 'text', left: 242, top: 1124, width: 196, height: 28, text: '长按识别小程序码', size: 24, align: 'right', shrinks: true },
    { type: 'text', left: 242, top: 1152, width: 196, height: 28, text: '去购买', size: 24, align: 'right' },
    ...codeViews(code, { left: 450, top: 1042, width: 224, height: 224 }, 0),
  ],
})

/** Returns the design of the poster for a live stream. `time` describes when the stream takes place. */
export function liveDesign({ code }: Pick<Sender, 'code'>, { title, shareImage, anchor = {} }: LiveRoom, time: string): PosterDesign {
  const name = anchor.name ?? ''
  const frame = (path: string): PosterView => ({ type: 'picture', left: 0, top: 0, width, height, url: toImageUrl(path) })
  const views: PosterView[] = shareImage
    ? [
        { type: 'picture', left: 42, top: 223, width: 646, height: 646, url: toImageUrl(shareImage), isOptional: true },
        frame('v22/crm/live_share/live_share_bg1.png'),
        { type: 'box', left: 34, top: 898, width: 102, height: 102, background: '#fff', radius: 102 },
        ...avatar(anchor, 40, 904, 90),
        { type: 'text', left: 155, top: 932, width: 540, height: 37, text: `主播：${name}`, size: 26 },
        { type: 'text', left: 48, top: 998, width: 640, height: 104, lines: 2, text: title, size: 42, isBold: true },
        { type: 'text', left: 48, top: 1174, width: 180, height: 37, text: '直播时间：', size: 26, color: grey },
        { type: 'text', left: 48, top: 1222, width: 430, height: 40, text: time, size: 30, isBold: true, shrinks: true },
        ...codeViews(code, { left: 512, top: 1108, width: 190, height: 190 }, 4),
      ]
    : [
        frame('v22/crm/live_share/live_share_bg2.png'),
        ...avatar(anchor, 305, 315, 140),
        { type: 'text', left: 46, top: 473, width: 658, height: 37, text: '主播', size: 26, color: grey, align: 'center' },
        { type: 'text', left: 93, top: 508, width: 564, height: 40, text: name, size: 28, isBold: true, align: 'center' },
        { type: 'text', left: 93, top: 590, width: 564, height: 148, lines: 2, text: title, size: 54, isBold: true, align: 'center' },
        { type: 'text', left: 46, top: 790, width: 658, height: 37, text: '直播时间', size: 26, color: grey, align: 'center' },
        { type: 'text', left: 93, top: 836, width: 564, height: 42, text: time, size: 30, isBold: true, align: 'center', shrinks: true },
        ...codeViews(code, { left: 245, top: 926, width: 260, height: 260 }),
      ]
  return { width, height, background: '#f3f3f3', views }
}

/** Returns the design of the poster for a gift that turns its buyer into an inviter. `color` is the main colour of the edition. */
export function giftDesign({ user, brandName, code }: Sender, gift: Gift, color: string): PosterDesign {
  const { name, type, price, isShowDetail, img, detail = '' } = gift
  const standard = toImageUrl('v16/mall/invite/gift/gift_img.jpg')
  const hasDetail = isShowDetail === 'Y'
  const url = hasDetail && img ? toImageUrl(img) : standard
  return {
    width: 736,
    height: 1144,
    background: '#fff',
    views: [
      { type: 'picture', left: 32, top: 32, width: 672, height: 640, url, fallback: standard, radius: 18 },
      { type: 'text', left: 44, top: 704, width: 648, height: 54, text: name, size: 40, isBold: true },
      { type: 'text', left: 44, top: 766, width: 648, height: 72, lines: 2, text: hasDetail ? detail : '', size: 25, color: grey },
      {
        type: 'text',
        left: 44,
        top: 868,
        width: 330,
        height: 70,
        text: type === 'buy' ? money(price) : '免费领取',
        size: type === 'buy' ? 54 : 44,
        color,
        isBold: true,
        shrinks: true,
      },
      ...avatar(user, 44, 1020, 72),
      {
        type: 'text',
        left: 130,
        top: 1018,
        width: 250,
        height: 38,
        text: `${user.name ?? ''}${type === 'buy' ? '推荐' : '送您'}`,
        size: 28,
        isBold: true,
      },
      { type: 'text', left: 130, top: 1056, width: 250, height: 34, text: brandName, size: 24, color: grey },
      ...codeViews(code, { left: 452, top: 852, width: 240, height: 240 }, 0),
      {
        type: 'text',
        left: 412,
        top: 1096,
        width: 320,
        height: 30,
        text: '长按识别二维码领取福利礼品',
        size: 20,
        color: grey,
        align: 'center',
        shrinks: true,
      },
    ],
  }
}
