/*
 * Describes two kinds of refund: of a single payment, and of an order from the shop's mall. Their
 * summaries have several labelled lines, which `summarizeRefund` builds, and their details start
 * from the amount to refund. Both kinds have the same short name, so messages about them read
 * alike.
 */
import { formatTime } from '@/core/format/dates'
import { formatAmount, money } from '@/core/format/amounts'
import { findUser } from '@/core/metadata/find-user'
import { firstText, payChannelName, paymentNames, shopOrHeadOfficeName, type ApprovalKind } from './kind'

/**
 * Lines without a text are dropped, so callers can pass optional values directly. The first line
 * is always kept.
 */
const summarizeRefund = (text: string, lines: [label: string, text?: string][]) => [
  ['操作内容：', text] as [string, string],
  ...lines.filter((line): line is [string, string] => !!line[1]),
]

/** Refund of a payment that was made through a payment provider. */
export const paymentRefund: ApprovalKind = {
  name: '支付流水退款',
  shortName: '退款',
  codes: ['LS103'],

  // 100 fen paid with a method named "微信支付" give "退款一笔微信支付收款，退款金额1元", followed by the transaction
  // number.
  summary: ({ content = {} }) =>
    summarizeRefund(
      `退款一笔${paymentNames(content.type)}收款，退款金额${formatAmount(content.amount)}元，交易号: ${content.outTradeNo ?? ''}`,
      [['顾客：', content.customer?.name]],
    ),

  detail({ content = {} }) {
    // Takes the first payment explicitly marked as not refunded. If there is none, `linked` is
    // undefined, and the related amount, the bill number and the link to the bill stay empty.
    const linked = content.billThdPayment?.find(({ isRefund }) => isRefund === 'N')
    return {
      amounts: [['退款金额', money(content.amount)]],
      facts: [
        { label: '交易号', value: content.outTradeNo },
        { label: '结单时间', value: formatTime(content.createTs, 'YYYY-MM-DD HH:mm') },
        { label: '支付方式', value: paymentNames(content.type) },
        { label: '收款渠道', value: payChannelName(content.channel) },
        { label: '关联金额', value: linked && money(linked.amount) },
        { label: '流水单号', value: linked?.billNo, billId: linked?.billId },
      ],
    }
  },
}

export const orderRefund: ApprovalKind = {
  name: '商城订单退款',
  shortName: '退款',
  codes: ['YX101'],

  // Compares with `undefined` so that an amount of 0 is still formatted, while a missing one drops
  // the line. For example, 493000 fen become "¥4,930".
  summary: ({ content = {} }) =>
    summarizeRefund(`操作订单【${content.no ?? ''}】的退款`, [
      ['顾客：', content.customer?.name],
      ['退款金额：', content.actualPay === undefined ? undefined : money(content.actualPay)],
    ]),

  detail({ content = {} }) {
    // Only the first item of the order is described. If the list is absent or empty, the empty
    // object keeps the accesses below from throwing, and the name and number become "--".
    const [item = {}] = content.orderItemList ?? []
    return {
      lines: [
        {
          name: item.mallItemName || '--',
          facts: [
            ['数量', `${item.mallItemNum ?? '--'}`],
            ['购买价格', money(item.price)],
            ['实付金额', money(item.actualPay)],
            ['支付方式', paymentNames(item.payType ?? item.payTypes) || '--'],
          ],
        },
      ],
      amounts: [['退款金额', money(content.actualPay)]],
      facts: [
        { label: '订单编号', value: content.no },
        { label: '购买时间', value: formatTime(content.createTs, 'YYYY-MM-DD HH:mm') },
        { label: '顾客', value: content.customer?.name },
        { label: '取货门店', value: shopOrHeadOfficeName(item.selfTakeShopId) },
        { label: '收款渠道', value: payChannelName(item.payChannel) },
        { label: '备注', value: firstText(content.customerRemark) ?? firstText(content.remark) },
        { label: '推广员工', value: findUser(item.userId)?.name },
        { label: '推广收益', value: item.userProfit === undefined ? undefined : money(item.userProfit) },
      ],
    }
  },
}
