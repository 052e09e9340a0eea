/*
 * Describes exchanges, in which a customer returns items of a purchase and receives others. Both
 * the list summary and the detail page read the items from `params.purchaseList` through
 * `itemsOf`, and use the same helpers for names, costs and the refund, so the two agree. A
 * negative bill amount means that the customer gets money back. Amounts are in fen until they are
 * formatted.
 */
import { formatTime } from '@/core/format/dates'
import type { Approval, ExchangedItem } from '../records/approval'
import type { Fen } from '@/core/wire'
import { formatAmount, money } from '@/core/format/amounts'
import { joinTexts, shopOrHeadOfficeName, type ApprovalKind } from './kind'

/**
 * An entry without a body becomes an empty item instead of being dropped, so it still gets a line,
 * with "--" as its name.
 */
const itemsOf = ({ params }: Approval): ExchangedItem[] => (params?.purchaseList ?? []).map(({ billItemBody }) => billItemBody ?? {})

/**
 * Adds the costs of returned and received items alike; a missing cost counts as 0.
 */
const totalCost = (record: Approval) => itemsOf(record).reduce<Fen>((total, { cost }) => total + (cost ?? 0), 0)
/**
 * Amounts can be negative, but are shown without the sign. A missing amount stays `undefined`, so
 * that callers can tell it from 0.
 */
const absoluteAmount = ({ amount }: { amount?: Fen }) => (amount === undefined ? undefined : Math.abs(amount))
/** Returns the amount that the customer gets back, in fen; 0 if the customer pays more instead. */
const refundOf = ({ params }: Approval) => Math.max(0, -(params?.billBody?.amount ?? 0))

/**
 * A mixed item, or one without a name, is named after its parts, such as "C、D".
 */
const nameOf = ({ name, item, isMixed }: ExchangedItem) =>
  (isMixed === 'Y' || !name ? joinTexts(item?.map(each => each.name)) : name) || '--'
const timesOf = ({ isUnLimitTimes, num }: ExchangedItem) =>
  isUnLimitTimes === 'Y' ? '不限次' : `${num === undefined ? '--' : Math.abs(num)}次`

/**
 * Describes the items that the customer returns. Names only the first item, but says for each item how often it can be used and whether it
 * has been used.
 */
function describeReturned(items: ExchangedItem[]) {
  // Without this check, `items[0]!` below would be undefined and `nameOf` would throw.
  if (!items.length) return '--'
  // An item without `consumeType` counts as unused here, whereas `detail` leaves `isUsed`
  // undefined for it.
  const times = items.map(item => `${timesOf(item)}（${item.consumeType === 'Y' ? '已消耗' : '未消耗'}）`).join('')
  // If an amount is missing, the total is `NaN`, which is shown as "--".
  const total = items.reduce((sum, item) => sum + (absoluteAmount(item) ?? NaN), 0)
  // For amounts of 1000 and -550 fen, the total is 1550 and the text ends with "金额15.5".
  return `${nameOf(items[0]!)}, ${times}、金额${formatAmount(total)}`
}

const describeReceived = (items: ExchangedItem[]) =>
  joinTexts(
    items.map(
      item => `${nameOf(item)}, ${timesOf(item)}${item.consumeType === 'Y' ? '（已消耗）' : ''}、金额${formatAmount(absoluteAmount(item))}`,
    ),
  ) || '--'

/**
 * A cost of 1200 and a refund of 5000 fen give "扣除成本12，退款金额50;". Without a refund, only the cost
 * is named, and with neither the text is empty, which makes `summary` leave out its last line.
 */
function describeCostAndRefund(record: Approval) {
  const cost = totalCost(record)
  const refund = refundOf(record)
  const costText = cost ? `扣除成本${formatAmount(cost)}` : ''
  return refund ? `${[costText, `退款金额${formatAmount(refund)}`].filter(Boolean).join('，')};` : costText
}

export const exchange: ApprovalKind = {
  name: '换项目',
  codes: ['GK1111', 'GK11111', 'GK11112', 'GK11113', 'GK11114'],

  // Any `swapType` other than "OUT" counts as received, as in `detail`, so each item appears in
  // exactly one of the two lists.
  summary(record) {
    const items = itemsOf(record)
    const moneyText = describeCostAndRefund(record)
    return [
      ['', `操作顾客${record.content?.customer?.name ?? record.params?.customer?.name ?? ''}换项目；`],
      ['换出项目：', `${describeReturned(items.filter(({ swapType }) => swapType === 'OUT'))}；`],
      ['换入项目：', `${describeReceived(items.filter(({ swapType }) => swapType !== 'OUT'))}；`],
      ...(moneyText ? [['', moneyText] as [string, string]] : []),
    ]
  },

  detail(record) {
    const { content = {}, params = {} } = record
    const { billBody = {}, billPaymentList = [], purchaseList = [] } = params
    // Keyed by id, so that an employee who is listed for several items appears once. The names are
    // sorted by id below.
    const staff = new Map(purchaseList.flatMap(({ billUserList = [] }) => billUserList.map(({ user }) => [user?.id ?? 0, user?.name])))
    // If this is 0, spreading it below adds no properties, so `amounts` and `payment` are absent
    // and the cost is not shown. Otherwise the refund comes first, because `describeApplication`
    // quotes the first amount.
    const refund = refundOf(record)
    const cost = totalCost(record)
    return {
      lines: itemsOf(record).map(item => ({
        name: nameOf(item),
        swapType: item.swapType === 'OUT' ? 'OUT' : 'IN',
        isUsed: item.consumeType === undefined ? undefined : item.consumeType === 'Y',
        facts: [
          ['单次消耗', money(item.singleAmount)],
          ['数量', item.isUnLimitTimes === 'Y' ? '不限次' : `${item.num ?? '--'}`],
          ['金额', money(absoluteAmount(item))],
        ],
      })),
      ...(refund && {
        amounts: [['退款金额', money(refund)], ...(cost ? [['成本', money(cost)]] : [])] as [string, string][],
        payment: `退：${billPaymentList.map(({ payTypeName, amount }) => `${payTypeName} ${formatAmount(amount && -amount)}元`).join(' ')}`,
      }),
      remark: joinTexts(billBody.remark),
      facts: [
        { label: '顾客', value: params.customer?.name, customerId: params.customer?.id },
        { label: '员工', value: joinTexts([...staff].sort(([one], [other]) => one - other).map(([, name]) => name)) },
        { label: '消费门店', value: shopOrHeadOfficeName(params.shopId) },
        { label: '部门', value: billBody.departmentName },
        { label: '结单时间', value: formatTime(billBody.submitTime, 'YYYY-MM-DD HH:mm') },
        { label: '购买水单', value: content.billBody?.sourceBillNo, billId: content.billBody?.sourceBillId },
      ],
    }
  },
}
