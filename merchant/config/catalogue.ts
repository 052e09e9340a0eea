import type { DiscountRule } from '@/core/records/assets'
import { body } from './organisation'
import type { CardType, Coupon, CouponPack, Goods, Service } from '../salon/records'

const yuan = 100

export const propertyTypes = [
  { no: 'FACE', name: '面部护理', type: 'SERVICE' },
  { no: 'BODY', name: '身体护理', type: 'SERVICE' },
  { no: 'LIGHT', name: '光电美肤', type: 'SERVICE' },
  { no: 'WELL', name: '养生调理', type: 'SERVICE' },
  { no: 'SKINCARE', name: '护肤品', type: 'GOODS' },
  { no: 'HOME', name: '居家养生', type: 'GOODS' },
].map(type => ({ ...type, status: 'NORMAL' }))

const serviceRows: [type: string, name: string, shortName: string, price: number, minutes: number][] = [
  ['FACE', '深层补水护理', '补水', 298, 60],
  ['FACE', '玻尿酸焕颜护理', '焕颜', 468, 75],
  ['FACE', '敏感肌舒缓修护', '舒缓', 398, 60],
  ['FACE', '小气泡清洁', '小气泡', 198, 45],
  ['FACE', '紧致提拉护理', '提拉', 680, 90],
  ['FACE', '眼周淡纹护理', '眼护', 260, 45],
  ['FACE', '注氧亮肤护理', '美白', 520, 75],
  ['BODY', '肩颈舒缓', '肩颈', 238, 60],
  ['BODY', '全身精油SPA', '精油', 580, 90],
  ['BODY', '背部刮痧排浊', '刮痧', 268, 60],
  ['BODY', '腹部塑形护理', '塑形', 498, 60],
  ['BODY', '腿部淋巴引流', '引流', 328, 60],
  ['BODY', '产后骨盆修复', '骨盆', 880, 90],
  ['LIGHT', '光子嫩肤', '光子', 980, 45],
  ['LIGHT', '射频紧肤', '射频', 1280, 60],
  ['LIGHT', '冰点脱毛', '脱毛', 399, 45],
  ['WELL', '艾灸暖宫', '艾灸', 298, 60],
  ['WELL', '头皮养护（头疗）', '养发', 228, 45],
  ['WELL', '足部药浴', '药浴', 188, 45],
  ['WELL', '经络疏通', '经络', 368, 75],
]

export const services: Service[] = serviceRows.map(([typeNo, name, shortName, price, minutes], index) => ({
  id: 301 + index,
  no: `S${101 + index}`,
  name,
  shortName,
  typeNo,
  propertyType: 'SERVICE',
  price: price * yuan,
  minutes,
  status: 'NORMAL',
}))

export const servicesOf = (departmentNo?: string) =>
  services.filter(({ typeNo }) => (typeNo === 'BODY' || typeNo === 'WELL') === (departmentNo === body))

/** Service that is sold as a course for a season, with any number of uses. */
export const unlimitedService = services.find(({ name }) => name === '冰点脱毛')!

const goodsRows: [type: string, name: string, price: number][] = [
  ['SKINCARE', '玻尿酸补水面膜（5片）', 168],
  ['SKINCARE', '舒缓修护精华 30ml', 528],
  ['SKINCARE', '氨基酸洁面乳 120g', 138],
  ['SKINCARE', '轻透防晒乳 50ml', 198],
  ['SKINCARE', '紧致眼霜 15g', 468],
  ['SKINCARE', '身体乳 250ml', 158],
  ['HOME', '艾草足浴包（10包）', 88],
  ['HOME', '玫瑰花茶礼盒', 128],
]

export const goods: Goods[] = goodsRows.map(([typeNo, name, price], index) => ({
  id: 401 + index,
  no: `P${101 + index}`,
  name,
  typeNo,
  propertyType: 'GOODS',
  price: price * yuan,
  status: 'NORMAL',
}))

export const packs = [
  { id: 451, no: 'T101', name: '焕肤四季套餐', price: 3980 * yuan },
  { id: 452, no: 'T102', name: '肩颈养护套餐', price: 2380 * yuan },
  { id: 453, no: 'T103', name: '新娘美肤套餐', price: 6800 * yuan },
]

const cardRows: [name: string, price: number, bonus: number, discount: number][] = [
  ['银卡', 3000, 0, 95],
  ['金卡', 8000, 500, 88],
  ['钻石卡', 20000, 2000, 80],
]

export const cardTypes: CardType[] = cardRows.map(([name, price, bonus, discount], index) => ({
  id: 501 + index,
  no: `C${101 + index}`,
  name,
  price: price * yuan,
  bonusAmount: bonus * yuan,
  serviceDiscount: discount,
  goodsDiscount: 95,
}))

/** Discounts of the gold card by service and product. The other cards have one discount for services and one for goods. */
export const discountRules: DiscountRule[] = [
  {
    id: 1,
    propertys: {
      serviceIsGeneralDiscount: 'Y',
      serviceDiscount: 880,
      isItem: 'Y',
      service: [
        {
          typeNo: 'FACE',
          type: 'DISCOUNT',
          value: 850,
          items: [
            { propertyNo: 'S101', type: 'DISCOUNT', value: 800 },
            { propertyNo: 'S104', type: 'MONEY', value: 158 * yuan },
          ],
        },
        { typeNo: 'WELL', items: [{ propertyNo: 'S117', type: 'DISCOUNT', value: 900 }] },
      ],
      packIsGeneralDiscount: 'N',
      isPack: 'Y',
      packs: [
        { propertyNo: 'T101', type: 'DISCOUNT', value: 950 },
        { propertyNo: 'T102', type: 'MONEY', value: 2280 * yuan },
      ],
      goodsIsGeneralDiscount: 'Y',
      goodsDiscount: 950,
      isGoods: 'N',
      goods: [],
    },
  },
]

const inShop = { isAllowSend: 'Y', isEnableMall: 'N', isEnableShop: 'Y', isEnableItem: 'Y', shopItems: [] } satisfies Partial<Coupon>
const relative = { validType: 'RELATIVE', effectiveDays: 0 } satisfies Partial<Coupon>
const lastSeason = { validType: 'FIXED', invalidStartTime: Date.UTC(2025, 10, 1), invalidEndTime: Date.UTC(2025, 10, 12) } as const

export const coupons: Coupon[] = [
  {
    id: 551,
    name: '生日礼金',
    type: 'MONEY',
    amount: 100 * yuan,
    validDays: 30,
    isEnableConsumeAmount: 'Y',
    consumeAmount: 300 * yuan,
    ...relative,
    ...inShop,
  },
  { id: 552, name: '老客回馈券', type: 'DISCOUNT', amount: 850, validDays: 60, ...relative, ...inShop },
  {
    id: 553,
    name: '随机红包',
    type: 'RANDOM',
    randomMin: 10 * yuan,
    randomMax: 88 * yuan,
    validDays: 15,
    ...relative,
    effectiveDays: 1,
    ...inShop,
    isEnableGoods: 'Y',
    shopGoods: [],
  },
  {
    id: 554,
    name: '补水护理抵扣券',
    type: 'MONEY',
    amount: 198 * yuan,
    validDays: 45,
    ...relative,
    ...inShop,
    shopItems: ['S101', 'S104'],
    isEnableGoods: 'Y',
    shopGoods: ['P101'],
  },
  {
    id: 555,
    name: '商城满减券',
    type: 'MONEY',
    amount: 50 * yuan,
    validDays: 30,
    ...relative,
    isAllowSend: 'Y',
    isEnableShop: 'N',
    isEnableMall: 'Y',
    isEnableOrderAmount: 'Y',
    orderAmount: 399 * yuan,
    mallItems: [401, 402],
    isNotAllowCard: 'Y',
  },
  { id: 556, name: '双十一限定券', type: 'MONEY', amount: 111 * yuan, ...lastSeason, ...inShop },
  { id: 557, name: '员工福利券', type: 'DISCOUNT', amount: 600, validDays: 90, ...relative, ...inShop, isAllowSend: 'N' },
]

export const couponPacks: CouponPack[] = [
  {
    id: 571,
    name: '生日关怀组合',
    isAllowSend: 'Y',
    coupons: [
      { couponId: 551, num: 1 },
      { couponId: 552, num: 2 },
    ],
  },
  {
    id: 572,
    name: '新客见面礼',
    isAllowSend: 'Y',
    coupons: [
      { couponId: 553, num: 1 },
      { couponId: 554, num: 1 },
    ],
  },
]
