import { withUnit } from '@/core/format/values'
import type { IconName } from '@/kit/icon/icon-names'
import type { InviterRecord } from '../records/invitation'

interface InviterFigure {
  label: string
  icon: IconName
  explanation: string
  field: keyof InviterRecord & `${string}${'Times' | 'Rate'}`
}

export const inviterFigures: InviterFigure[] = [
  { label: '分享次数', icon: 'share', field: 'shareTimes', explanation: '该邀客在小程序上分享礼品的次数' },
  { label: '新客领取人数', icon: 'gift', field: 'receiveTimes', explanation: '领取/购买邀客的礼品的新客数' },
  {
    label: '新客到店人次',
    icon: 'building-store',
    field: 'purchaseTimes',
    explanation: '邀客邀请的新客领取免费礼品或购买有价礼品后，进店使用礼品所含体验项目的人数，也就是进店体验项目的新客数',
  },
  { label: '新客转化人次', icon: 'user-check', field: 'convertTimes', explanation: '新客到店体验项目后，消费成为会员的人数' },
  { label: '新客到店率', icon: 'percentage', field: 'serviceRate', explanation: '新客到店人次/新客领取人数' },
  { label: '新客转化率', icon: 'trending-up', field: 'convertRate', explanation: '新客转化人次/新客到店人次' },
  { label: '礼品领取次数', icon: 'gift', field: 'giftReceiveTimes', explanation: '邀客分享的礼品被好友领取的总次数' },
]

/** Formats a figure. A missing field means 0, because the server leaves zeros out. Without a record, the figure is unknown. */
export const formatFigure = (record: InviterRecord | undefined, field: InviterFigure['field']) =>
  withUnit(record && (record[field] ?? 0), field.endsWith('Rate') ? '%' : '')
