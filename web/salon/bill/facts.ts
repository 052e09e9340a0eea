import type { Bill } from '@/core/records/bill'
import { formatTime } from '@/core/format/dates'
import { toImageUrl } from '@/core/images'
import type { Id } from '@/core/wire'
import type { BillNames } from './names'

interface BillFact {
  label: string
  key: string
  /** "img" if `val` is the address of a picture. */
  type?: 'img'
  val?: string
}

export interface FactGroup {
  data: BillFact[]
}

const timeOf = (time?: number) => formatTime(time, 'YYYY-MM-DD HH:mm', '')

function joinNames(names: Record<string, string | undefined>, numbers: string[] | undefined, fallback?: string) {
  return numbers ? numbers.flatMap(no => names[no] ?? []).join('、') : fallback
}

export function getBillFacts(bill: Partial<Bill>, { shops, departments, groups }: BillNames): FactGroup[] {
  const { no = '', remark, sign } = bill
  const picture = sign && toImageUrl(sign, { size: 250 })
  const times: BillFact[] = [
    { label: '单号', key: 'no', val: no },
    { label: '开单时间', key: 'submitTime', val: timeOf(bill.submitTime) },
    { label: '结单时间', key: 'settledTime', val: timeOf(bill.settledTime) },
  ]
  if (bill.isFill === 'Y') times.push({ label: '补录时间', key: 'consumeTime', val: timeOf(bill.consumeTime) })
  const places: BillFact[] = [
    { label: '操作人', key: 'lastUpdateUser', val: bill.lastUpdateUser?.name },
    { label: no.startsWith('Z') ? '转移门店' : '消费门店', key: 'shopId', val: shops[bill.shopId as Id] },
    { label: '部门', key: 'departmentList', val: joinNames(departments, bill.departmentList, bill.departmentName) },
    { label: '组别', key: 'groupList', val: joinNames(groups, bill.groupList, bill.groupName) },
  ]
  const words: BillFact[] = [
    { label: '备注', key: 'remark', val: remark?.at(-1) },
    { label: '签名', key: 'sign', type: 'img', val: picture },
  ]
  return [times, places, words].map(data => ({ data }))
}
