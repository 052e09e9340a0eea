import type { ServedItem, ServiceBill, ServiceLog as LogReply } from '@/core/records/service-log'
import type { EpochMs } from '@/core/wire'
import { copyFields } from '../salon/customer-table'
import type { Bill, ServiceLog } from '../salon/records'
import type { Salon } from '../salon/salon'
import { clock, dayStamp } from '../salon/time'
import { existingLogs, type Visit } from './visits'

/**
 * Returns the services that were used at a visit. Three fields contain the type of a service, because the app's pages read different ones.
 */
export const listServices = (bill: Bill): ServedItem[] =>
  bill.consumeList.flatMap(({ item, num, itemType: type = 'PURCHASE' }) =>
    item.map(({ name }) => ({ name, times: num, code: type, type, itemType: type })),
  )

/** Returns the date and the time of day, such as "2026-03-18 09:30". */
function formatTime(time: EpochMs) {
  const day = dayStamp(time)
  return `${day.slice(0, 4)}-${day.slice(4, 6)}-${day.slice(6)} ${clock(time)}`
}

const shownFields = ['name', 'gender', 'avatar', 'stage', 'classifyCode', 'classifySubCode', 'classifyThdCode'] as const

export function toEntries(salon: Salon, logs: ServiceLog[]): LogReply[] {
  const shown = new Set(logs.map(({ id }) => id))
  const annotations = salon.annotations.where(({ logId, status }) => shown.has(logId) && status === 'NORMAL')

  return logs.map(log => {
    const { userId, customerId, billId, consumeTime } = log
    const customer = salon.customers.get(customerId)
    const bill = salon.bills.get(billId!)
    const staff = salon.staff.get(userId)!
    const author = salon.staff.get(log.createUser.id)!
    return {
      ...log,
      ...(customer && copyFields(customer, shownFields)),
      customer,
      customerShopId: customer?.shopId,
      consumeTime: consumeTime && formatTime(consumeTime),
      billUserId: billId,
      property: bill ? listServices(bill) : [],
      serviceTime: bill?.settledTime,
      serviceUser: { id: userId, no: staff.no, name: staff.name },
      positionNo: staff.levels[0]?.positionNo,
      departmentNo: staff.departmentNo,
      isCrossShop: staff.shopId && staff.shopId !== customer?.shopId ? 'Y' : 'N',
      createUser: {
        id: author.id,
        name: author.name,
        no: author.no,
        shopId: author.shopId,
        avatar: author.avatar,
        positionNos: author.levels.map(({ positionNo }) => positionNo),
      },
      annotations: annotations.filter(({ logId }) => logId === log.id).map(({ readBy: _, ...annotation }) => annotation),
    }
  })
}

export function toBills(salon: Salon, visits: Visit[]): ServiceBill[] {
  const logs = new Map(
    toEntries(
      salon,
      visits.flatMap(({ log }) => log ?? []),
    ).map(log => [log.id, log]),
  )
  return visits.map(({ bill, staff, log }) => ({
    billId: bill.id,
    billNo: bill.no,
    billUserId: bill.id,
    serviceTime: bill.settledTime,
    customer: salon.customers.get(bill.customerId),
    property: listServices(bill),
    serviceUser: { id: staff.userId, no: staff.userNo, name: staff.userName },
    isRemindLog: salon.remindedOf.has(bill.id) ? 'Y' : 'N',
    ...(log && { logId: log.id, log: logs.get(log.id) }),
  }))
}

export const findLog = (salon: Salon, id: unknown) => existingLogs(salon).find(log => log.id === Number(id))
