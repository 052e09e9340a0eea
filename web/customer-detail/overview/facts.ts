import { formatTime } from '@/core/format/dates'
import { useModel } from '@/core/metadata/use-model'
import type { CustomerDetail } from '@/core/records/customer'

/** Returns the birthday with its calendar, such as "1990-03-09 阳历". */
function birthdayText({ birthYear, birthDay, birthType }: CustomerDetail) {
  const date = [birthYear, birthDay].filter(Boolean).join('-')
  const calendar = { S: ' 阳历', L: ' 阴历' }[birthType as string] ?? ''
  return date && date + calendar
}

type Fact = [label: string, value?: string]

/** Returns labels and values of the customer's personal data, without what the top of the customer's page already shows. */
export function listFacts(customer: CustomerDetail): Fact[] {
  const inviter: Fact[] = customer.inviteCustomer ? [['邀客上级', customer.inviteCustomer.name]] : []
  const date = (time?: number) => (time ? formatTime(time) : undefined)
  return [
    ['生日', birthdayText(customer)],
    ['注册日期', date(customer.registerDate ?? customer.createTs)],
    ['首次消费时间', date(customer.firstConsumeTime)],
    ['获客渠道', useModel('source').value.find(({ code }) => code === customer.sourceCode)?.name],
    ...inviter,
    ['所属部门', useModel('department').value.find(({ no, shopId }) => no === customer.departmentNo && shopId === customer.shopId)?.name],
  ]
}
