import type { Id } from '@/core/wire'
import type { Bill, DebtRecord } from '../salon/records'
import type { Salon } from '../salon/salon'

const paymentRecords = (bill: Bill) => bill.purchaseList.flatMap(line => line.billExtList)
const hasRecord = (test: (record: DebtRecord) => unknown) => (bill: Bill) => paymentRecords(bill).some(test)
const hasLine = (test: (line: Bill['purchaseList'][number]) => unknown) => (bill: Bill) => bill.purchaseList.some(test)
const hasPayment = (test: (payment: Bill['billPaymentList'][number]) => unknown) => (bill: Bill) => bill.billPaymentList.some(test)

const kinds: Record<string, (bill: Bill) => unknown> = {
  消耗: bill => !bill.purchaseList.length,
  购买并使用: bill => bill.purchaseList.length && bill.consumeList.length,
  体验: hasLine(line => line.itemType === 'TRIAL'),
  赠送项目: hasLine(line => line.itemType === 'BONUS'),
  赠送产品: hasLine(line => line.itemType === 'GOODS_BONUS'),
  多个项目: hasLine(line => line.item.length > 1),
  不限次: hasLine(line => line.isUnLimitTimes === 'Y'),
  卡金与赠金: hasPayment(payment => payment.payType === 'BONUS'),
  开卡: bill => bill.type === 'CARD_PURCHASE',
  充值: bill => bill.type === 'CARD_RECHARGE' && !bill.isSwap,
  充值升级: hasLine(line => line.ext?.upgradeCardType),
  退卡: bill => bill.type === 'REFUND_CARD',
  部分退卡: bill => bill.type === 'CARD_RECHARGE' && bill.isSwap === 'Y',
  换购: bill => bill.type === 'CONSUME' && bill.isSwap === 'Y',
  跨店帮忙: bill => bill.isHelp === 'Y',
  补录: bill => bill.isFill === 'Y',
  欠款未还: bill => paymentRecords(bill).length === 1 && hasPayment(payment => payment.payType === 'DEBT')(bill),
  分次还款: bill => paymentRecords(bill).filter(record => record.isRepayment === 'Y').length > 1,
  补录还款: hasPayment(payment => payment.isRepayment === 'Y' && payment.isFill === 'Y'),
  欠款转至门店: hasRecord(record => record.debtState === 'TRANSFER_OUT' && record.targetShopId),
  欠款转至总部: hasRecord(record => record.debtState === 'TRANSFER_OUT' && !record.targetShopId),
  转入的欠款: bill => bill.no.startsWith('Z'),
  抹欠款: hasRecord(record => record.debtState === 'CLEAR'),
  支付已撤销: bill => bill.status === 'NORMAL' && hasPayment(payment => payment.status === 'CANCEL')(bill),
  已删除: bill => bill.status === 'CANCEL',
}

export function findSampleBills(salon: Salon): Record<string, Id | undefined> {
  const newest = salon.bills.toJSON().sort((one, other) => other.submitTime - one.submitTime)
  return Object.fromEntries(Object.entries(kinds).map(([name, isOfKind]) => [name, newest.find(isOfKind)?.id]))
}
