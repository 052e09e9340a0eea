/*
 * Describes applications to write off a customer's debt on a bill. The sentence for the list takes
 * its amount from `params.billBody`, while the detail page takes its figures from `content`, and a
 * card's balances from the first entry of `purchaseList`. Cards and other items differ in how they
 * are named and in what is left after the write-off.
 */
import { formatTime } from '@/core/format/dates'
import { formatAmount, money } from '@/core/format/amounts'
import { departmentNames, firstText, shopOrHeadOfficeName, type ApprovalKind } from './kind'

export const clearDebt: ApprovalKind = {
  name: '抹欠款',
  codes: ['SY117', 'SY118'],

  summary: ({ content = {}, params = {} }) =>
    `将${params.customer?.name ?? ''} ${content.billNo || '-'}水单的项目欠款抹除${formatAmount(params.billBody?.amount)}元`,

  detail({ content = {}, params = {} }) {
    const { detail = {}, clearAmount = 0, sumDebt = 0, remainingDebt = 0, times, afterTimes = 0 } = content
    // A card is shown by its name, with the balance and bonus left afterwards. Other items are
    // shown as name and number, such as "A*3", with the times left.
    const isCard = detail.itemType === 'CARD'
    const [target] = detail.target ?? []
    const { balance = 0, bonus = 0 } = params.purchaseList?.[0]?.billItemBody?.billItemExtBody?.debtClearData ?? {}
    // `describeApplication` quotes the first entry of `amounts` in its message, so the amount
    // written off must stay ahead of what remains.
    return {
      lines: [
        {
          name: (isCard ? target?.name : `${target?.shortName || target?.name || '--'}*${detail.num ?? '--'}`) || '--',
          facts: [
            ['金额', money(detail.amount ?? 0)],
            ['欠款总额', money(sumDebt)],
            ['项目余次', `${times ?? '--'}`],
            ['待还金额', money(remainingDebt)],
          ],
        },
      ],
      amounts: [
        ['抹除欠款', money(clearAmount)],
        ...((isCard
          ? [
              ['抹后卡金', money(balance)],
              ['抹后赠金', money(bonus)],
            ]
          : [['抹后余次', `${afterTimes}次`]]) as [string, string][]),
      ],
      facts: [
        { label: '顾客', value: params.customer?.name, customerId: params.customer?.id },
        { label: '员工', value: content.userName },
        { label: '消费门店', value: shopOrHeadOfficeName(params.shopId) },
        { label: '部门', value: departmentNames(content.department?.map(({ departmentNo }) => departmentNo)) },
        { label: '备注', value: firstText(content.remark) },
        { label: '流水单号', value: content.billNo, billId: params.billBody?.billId },
        { label: '结单时间', value: formatTime(content.createTs, 'YYYY-MM-DD HH:mm') },
      ],
    }
  },
}
