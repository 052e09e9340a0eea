import { payChannelName } from '@/core/format/pay-channel'
import { useModel } from '@/core/metadata/use-model'
import type { Approval, Texts } from '@/core/records/approval'
import type { Id } from '@/core/wire'

/** A labelled value; a customer or bill can be opened. */
export interface Fact {
  label: string
  value?: string
  customerId?: Id
  billId?: Id
}

/** An item that the operation is about. */
export interface Line {
  name: string
  /** For exchanges: returned, or received in return. */
  swapType?: 'OUT' | 'IN'
  isUsed?: boolean
  facts: [label: string, value: string][]
}

export interface ApprovalDetail {
  lines?: Line[]
  /** The amounts that the decision is about, the main one first. */
  amounts?: [label: string, value: string][]
  /** How the money is returned. */
  payment?: string
  remark?: string
  facts: Fact[]
}

/** A kind of operation that needs an approval. */
export interface ApprovalKind {
  name: string
  codes: string[]
  /** One sentence for the list, or several lines with labels. */
  summary(record: Approval): string | [label: string, text: string][]
  detail(record: Approval): ApprovalDetail
}

export const firstText = (texts?: Texts) => (Array.isArray(texts) ? texts[0] : texts)
export const joinTexts = (texts: (string | undefined)[] = []) => texts.filter(Boolean).join('、')

export const findUser = (id?: Id) => useModel('user').value.find(user => user.id === id)
export const shopName = (id?: Id) => useModel('shop').value.find(shop => shop.id === id)?.name || '总部'
export const departmentNames = (nos: string[] = []) =>
  joinTexts(nos.map(no => useModel('department').value.find(department => department.no === no)?.name))

/** The names of payment types, joined with "+". */
export const paymentNames = (codes: Texts = []) =>
  [codes].flat().map(code => useModel('paymentType').value.find(type => type.code === code)?.name).filter(Boolean).join('+')

export { payChannelName }
