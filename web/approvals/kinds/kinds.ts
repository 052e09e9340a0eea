/*
 * Gathers the approval kinds and finds the one responsible for an approval's code.
 */
import { cancelBill } from './cancel-bill'
import { clearDebt } from './clear-debt'
import { exchange } from './exchange'
import type { ApprovalKind } from './kind'
import { orderRefund, paymentRefund } from './refunds'

const deviceSignIn: ApprovalKind = {
  name: '指定设备登录',
  codes: ['QT101'],
  summary: ({ content = {} }) => content.text ?? '',
  detail: ({ content = {} }) => ({ facts: [{ label: '操作内容', value: content.text }] }),
}

export const approvalKinds: ApprovalKind[] = [clearDebt, cancelBill, exchange, paymentRefund, orderRefund, deviceSignIn]

/**
 * Codes must match completely, since some begin with another one, as GK11111 does with GK1111.
 * Returns `undefined` for a code that no kind lists.
 */
export const findKind = (code: string) => approvalKinds.find(({ codes }) => codes.includes(code))
