/*
 * Checks how `filters` turns amounts, texts, mobiles and order states into what pages show. The
 * metadata store is a stub that answers just `getPermissions`, reading the variable `permissions`
 * at each call. A test can therefore change what the user may do by assigning that variable,
 * without providing the services again.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import type { MetadataStore } from '../metadata/store'
import { onlyPermissions } from '../metadata/test-permissions'
import type { PermissionMap } from '../records/sign-in'
import { provideServices } from '../services'
import { filters } from './filters'

let permissions: PermissionMap = {}

beforeEach(() => {
  // Without this reset, permissions granted in one test would carry over into the next.
  permissions = {}
  provideServices({ metadata: { getPermissions: () => permissions } as unknown as MetadataStore })
})

describe('filters', () => {
  // These results are computed while the tests are collected, before `beforeEach` has run, so
  // filters that ask for permissions can't go in this table. In the `longTextHide` row, 100 / 20
  // allows 5 and each character adds 1; the sixth is too wide, and three of the five before it
  // make room for the dots, which leaves two.
  it.each<[string, unknown, unknown]>([
    ['yuan', filters.toYuan(1234), 12.34],
    ['yuan without decimals', filters.toYuan(5, 100, 0), 0],
    ['a text is no amount', filters.toYuan('1234'), 0],
    ['a pay channel', filters.filterPayChannel('SQB_WX'), '收钱吧'],
    ['a pay channel in other letters', filters.filterPayChannel('sqb'), ''],
    ['a status', filters.formatStatus('DISABLE'), '已停用'],
    ['Chinese text cut by width', filters.substringByByte('一二三四五', 8), '一二三四...'],
    ['text that fits', filters.substringByByte('abc', 8), 'abc'],
    ['a first character too wide', filters.substringByByte('一二', 1), '一二'],
    ['a missing text', filters.substringByByte(undefined, 8), ''],
    ['an emoji stays whole', filters.substringByByte('一😀二', 4), '一😀...'],
    ['text cut to one line', filters.longTextHide('一二三四五六七八', 12, 100), '一二...'],
    ['an empty value', filters.emptyValue(0), '--'],
    ['a time', filters.formatDate('2026/03/09 08:05', 'MM-DD HH:mm'), '03-09 08:05'],
    ['a time that never was', filters.formatDate(0), ''],
    ['a fixed coupon', filters.formatCouponType({ type: 'MONEY', amount: 1990 }), '19.9元定额'],
    ['a random coupon', filters.formatCouponType({ type: 'RANDOM', randomMin: 100, randomMax: 500 }), '1~5元随机'],
    ['a random coupon in short', filters.formatCouponType({ type: 'RANDOM', amount: 300 }, true), '3元'],
    ['a discount', filters.formatCouponType({ type: 'DISCOUNT', amount: 850 }), '8.5折'],
  ])('%s', (_, result, expected) => expect(result).toBe(expected))

  it('shows as much of a mobile as is allowed', () => {
    expect(['13813815678', 13800005678, '123', null].map(filters.hideMobile))
      .toEqual(['138****5678', '138****5678', '123', null])
    permissions = onlyPermissions('seeMobileNumbers')
    expect(filters.hideMobile('13812345678')).toBe('13812345678')
    // The masking permission is asked first, so it wins even when the other one is granted too.
    permissions = onlyPermissions('seeMobileNumbers', 'seeOnlyMaskedMobileNumbers')
    expect(filters.hideMobile('13812345678')).toBe('*****')
  })

  // The order of the checks matters: a known refund text outranks group buying, and a used order
  // outranks its refund. `NORMAL` has no refund text, so the closed group decides that row. An
  // unknown status such as `OTHER` is shown as it is.
  it.each([
    [{ refundStatus: 'REFUNDED' }, '已退款', '#E82742'],
    [{ refundStatus: 'REFUNDED', writeoffStatus: 'Y' }, '已使用', '#333333'],
    [{ refundStatus: 'PROCESSING', groupBuyingId: 1, groupBuyingStatus: 'SUCCESS' }, '退款中', '#E82742'],
    [{ groupBuyingId: 1, groupBuyingStatus: 'SUCCESS', writeoffStatus: 'N' }, '已成团未使用', '#71D187'],
    [{ groupBuyingId: 1, groupBuyingStatus: 'PROCESSING' }, '团购中', '#FEA873'],
    [{ groupBuyingId: 1, groupBuyingStatus: 'CLOSED', refundStatus: 'NORMAL' }, '到期未成团', '#333333'],
    [{ status: 'SUCCESS' }, '未使用', '#71D187'],
    [{ status: 'OTHER' }, 'OTHER', '#71D187'],
  ])('order %j', (order, text, colour) => {
    expect([filters.formatMallOrderStatus(order), filters.formatMallOrderStatus(order, true)]).toEqual([text, colour])
  })
})
