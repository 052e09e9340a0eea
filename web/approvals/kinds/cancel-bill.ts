/*
 * Describes applications to cancel a bill, as one sentence for the list and as labelled facts for
 * the detail page. Most data comes from `content`; the reason for cancelling and the id for the
 * link to the bill come from `params`.
 */
import { formatTime } from '@/core/format/dates'
import type { ApprovalContent } from '../records/approval'
import { departmentNames, firstText, joinTexts, shopOrHeadOfficeName, type ApprovalKind } from './kind'

const billTypes: Record<string, string> = {
  SERVICE: '消耗',
  PURCHASE: '购买',
  CONSUME: '消耗',
  CARD_PURCHASE: '开卡',
  CARD_RECHARGE: '充值',
}

/**
 * Uses `||`, so that an empty number also falls through to the next field.
 */
const billNo = ({ billNo, no, bill }: ApprovalContent) => billNo || no || bill?.no

export const cancelBill: ApprovalKind = {
  name: '撤单',
  codes: ['LS101'],

  // An absent or unlisted type is shown as "--".
  summary: ({ content = {} }) =>
    `撤销了顾客${content.customer?.name ?? ''}的${billTypes[String(content.type)] ?? '--'}水单: ${billNo(content) ?? ''}`,

  detail({ content = {}, params = {} }) {
    const { departmentName, departmentList } = content
    // `params.remark` can be a text or a list. Wrapping and flattening treats both alike, and the
    // last entry is shown, whereas `content.remark` shows its first.
    return {
      facts: [
        { label: '撤单理由', value: [params.remark].flat().at(-1) },
        { label: '备注', value: firstText(content.remark) },
        { label: '开单时间', value: formatTime(content.consumeTime, 'YYYY-MM-DD HH:mm') },
        { label: '结单时间', value: formatTime(content.submitTime, 'YYYY-MM-DD HH:mm') },
        { label: '顾客', value: content.customer?.name, customerId: content.customer?.id },
        { label: '消费门店', value: shopOrHeadOfficeName(content.shopId ?? content.bill?.shopId) },
        { label: '部门', value: joinTexts([departmentName].flat()) || departmentNames(departmentList) },
        { label: '操作人', value: content.createUser?.name },
        { label: '流水单号', value: billNo(content), billId: params.id },
      ],
    }
  },
}
