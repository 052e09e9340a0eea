import { findUser } from '@/core/metadata/find-user'
import { shopName } from '@/core/metadata/shop-name'
import { payChannelName } from './pay-channel'
import { useModel } from '@/core/metadata/use-model'
import type { Approval, TextOrList } from '../records/approval'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'

export interface Fact {
  label: string
  value?: string
  customerId?: Id
  billId?: Id
}

export interface Line {
  name: string
  /** Set for exchanges: "OUT" for a returned item, "IN" for a received one. */
  swapType?: 'OUT' | 'IN'
  isUsed?: boolean
  facts: [label: string, value: string][]
}

export interface ApprovalDetail {
  lines?: Line[]
  /** The amounts to decide on, the most important one first. */
  amounts?: [label: string, value: string][]
  /** How a refund is paid out, such as "退：微信支付 50元". */
  payment?: string
  remark?: string
  facts: Fact[]
}

export interface ApprovalKind {
  name: string
  /** Shorter name of the operation, used in messages. */
  shortName?: string
  codes: string[]
  /** Describes the operation for the list: in one sentence, or in several lines with labels. */
  summary(record: Approval): string | [label: string, text: string][]
  detail(record: Approval): ApprovalDetail
}

export function describeApplication(record: Approval, { name, shortName = name, detail }: ApprovalKind) {
  const [[, amount = ''] = []] = detail(record).amounts ?? []
  return [findUser(record.userId)?.name, shortName, amount].filter(Boolean).join(' ')
}

export const firstText = (texts?: TextOrList) => (Array.isArray(texts) ? texts[0] : texts)
export const joinTexts = (texts: (string | undefined)[] = []) => texts.filter(Boolean).join('、')

/** Loads the names that the texts of applications contain. If this fails, the texts have placeholders. */
export const loadNames = () => metadata.get(['user', 'paymentType']).catch(() => undefined)

export const shopOrHeadOfficeName = (shopId?: Id) => shopName(shopId) || '总部'
export const departmentNames = (nos: string[] = []) =>
  joinTexts(nos.map(no => useModel('department').value.find(department => department.no === no)?.name))

export const paymentNames = (codes: TextOrList = []) =>
  [codes]
    .flat()
    .map(code => useModel('paymentType').value.find(type => type.code === code)?.name)
    .filter(Boolean)
    .join('+')

export { payChannelName }
