import type { createServiceLog, getLogReminders, setLogTop, setServiceLogVisibility, updateServiceLog } from '@/core/calls/service-logs'
import { logChange, logCreation, logPin, logVisibility, type LogItem } from '@/core/records/service-log'
import type { Routes, StaffCall } from '../api'
import { readDay } from './days'
import { findLog } from './entries'
import { refuseUnreadable } from './readers'
import { allVisits, existingLogs, findLogWriter, findVisits, clearedVisitFields } from './visits'
import { notifyStaff } from '../notifications/notify-staff'
import { found, ok, Refusal } from '../replies'
import type { Bill, LogTemplate, ServiceLog } from '../salon/records'
import { midnight, monthAndDay } from '../salon/time'
import { refuseUnless } from '../sign-in/roles'

/** Identifies the visit of a service log in a request: by the bill, or by the day together with customer and employee. */
interface VisitQuery {
  billId?: unknown
  consumeTime?: unknown
  customerId: unknown
  userId: unknown
}

/**
 * Finds the bill of the visit that a service log is about. Without `billId`, searches by customer, employee and day, and ignores visits
 * that already have a log. With `billId`, the visit may be another employee's, or already have a log.
 */
function findVisit({ salon }: Pick<StaffCall, 'salon'>, { billId, consumeTime, customerId, userId }: VisitQuery): Bill | undefined {
  if (billId) {
    const bill = found(salon.bills.get(Number(billId)))
    if (bill.customerId === Number(customerId) && findLogWriter(bill)) return bill
    throw new Refusal('INVALID_PARAMS', '所选水单不属于该顾客，请重新选择')
  }
  const from = readDay(consumeTime)
  if (!from) return
  const covers = (user: number, customer: number) => user === Number(userId) && customer === Number(customerId)
  return findVisits(salon, { ...allVisits, from, until: midnight(from, 1) - 1, covers }).find(({ log }) => !log)?.bill
}

const visitFields = (bill: Bill): Pick<ServiceLog, 'billId' | 'billNo' | 'consumeTime' | 'userId'> => ({
  billId: bill.id,
  billNo: bill.no,
  consumeTime: bill.submitTime,
  userId: findLogWriter(bill)!.userId,
})

/** Returns the sent answers with all values as texts, because pages can't read anything else. */
function readContent(content: unknown): LogItem[] {
  if (!Array.isArray(content) || !content.length) throw new Refusal('INVALID_PARAMS', '请填写服务日志')
  return content.map(({ value, ...item }) => ({ ...item, value: typeof value === 'string' ? value : value ? JSON.stringify(value) : '' }))
}

function refuseSecondLog({ salon }: Pick<StaffCall, 'salon'>, bill: Bill, own?: ServiceLog) {
  const isWritten = existingLogs(salon).some(log => log.billId === bill.id && log !== own)
  if (isWritten) throw new Refusal('LOG_EXISTS', '该水单已填写服务日志')
}

export function announceLog({ salon, announceChange }: Pick<StaffCall, 'salon' | 'announceChange'>, { customerId, userId }: ServiceLog) {
  const customerShop = salon.customers.get(customerId)?.shopId
  announceChange('LOG', [customerShop, salon.staff.get(userId)?.shopId ?? customerShop])
}

export const logChangeRoutes: Routes = ({ forStaff }, backend) => {
  const findReadableLog = (call: StaffCall<unknown>) => {
    const log = found(findLog(call.salon, call.id))
    refuseUnreadable(call, log)
    return log
  }

  forStaff<typeof createServiceLog>('POST /customer/{merchantId}/log', logCreation, call => {
    const { salon, me, body } = call
    const customer = found(salon.customers.get(Number(body.customerId)))
    const template = (salon.metadata.models.logTpl as LogTemplate[]).find(({ code }) => code === body.logTplCode)
    if (!template) throw new Refusal('INVALID_PARAMS', '该日志模板已停用')
    const content = readContent(body.content)
    const bill = findVisit(call, { ...body, customerId: customer.id, userId: me.id })
    const visit = bill ? visitFields(bill) : { consumeTime: readDay(body.consumeTime) ?? ('' as const), userId: me.id }
    // Employees can write about their own visits, even if the customer has been assigned to others since.
    if (bill) refuseUnreadable(call, { userId: visit.userId, customerId: customer.id })
    else call.customer(customer.id)

    if (bill) refuseSecondLog(call, bill)

    const log = salon.logs.add({
      ...visit,
      logTplCode: template.code,
      logTplName: template.title,
      content,
      isVisible: body.isVisible === 'Y' ? 'Y' : 'N',
      isTop: 'N',
      status: 'NORMAL',
      customerId: customer.id,
      createUser: { id: me.id, name: me.name },
      createTs: Date.now(),
    })
    for (const reminder of salon.messages.where(({ ext }) => !!bill && ext?.type === 'LOG_ADD' && ext.billId === bill.id))
      reminder.isRead = 'Y'
    announceLog(call, log)
    const [adviser] = salon.staff.where(({ shopId, no }) => shopId === customer.shopId && no === customer.distributionUserNo)
    if (adviser && adviser !== me) {
      const { no: userNo, shopId } = salon.staff.get(log.userId)!
      notifyStaff(backend, salon, adviser.id, {
        title: '服务日志',
        text: `${me.name}填写了${customer.name}的服务日志`,
        module: 'CUSTOMER_LOG_REMIND',
        ext: { type: 'CUSTOMER_LOG_REMIND', userNo, shopId, logId: log.id, customerId: customer.id },
      })
    }
    return ok(null, { message: '保存成功' })
  })

  forStaff<typeof updateServiceLog>('PUT /customer/{merchantId}/log/:id', logChange, call => {
    const { salon, me, id } = call
    const body = call.body as Partial<ServiceLog>
    if (body.status === 'DELETED' && salon.logs.get(id)?.status === 'DELETED') return ok(null, { message: '删除成功' })
    const log = findReadableLog(call)
    refuseUnless(me, body.status === 'DELETED' ? 'deleteServiceLogs' : 'editServiceLogs')
    if (body.status === 'DELETED') {
      log.status = 'DELETED'
      announceLog(call, log)
      return ok(null, { message: '删除成功' })
    }
    const { customerId, createUser } = log
    const changes: Partial<ServiceLog> = {
      ...(body.content && { content: readContent(body.content) }),
      ...(body.isVisible && { isVisible: body.isVisible === 'Y' ? 'Y' : 'N' }),
    }
    if (body.billId && Number(body.billId) !== log.billId) {
      const bill = findVisit(call, { billId: body.billId, customerId, userId: createUser.id })!
      refuseSecondLog(call, bill, log)
      Object.assign(changes, visitFields(bill))
    } else if ('billId' in body && !body.billId && log.billId) {
      Object.assign(changes, clearedVisitFields(log))
    }
    Object.assign(log, changes)
    announceLog(call, log)
    return ok(null, { message: '保存成功' })
  })

  forStaff<typeof setServiceLogVisibility>('PATCH /customer/{merchantId}/log/:id', logVisibility, call => {
    const isVisible = call.query.isVisible ?? call.body.isVisible
    const log = findReadableLog(call)
    log.isVisible = isVisible === 'Y' ? 'Y' : 'N'
    announceLog(call, log)
    return ok(null, { message: '操作成功' })
  })

  forStaff<typeof setLogTop>('PATCH /customer/{merchantId}/update_top/:id', logPin, call => {
    const log = findReadableLog(call)
    log.isTop = call.body.optType === 'TOP' ? 'Y' : 'N'
    announceLog(call, log)
    return ok(null, { message: '操作成功' })
  })

  forStaff<typeof getLogReminders>('GET /customer/{merchantId}/log_remind', call => {
    const { salon, me, query } = call
    const { billId, customerId, userId, serviceTime: consumeTime } = query
    const bill = found(findVisit(call, { billId, customerId, userId, consumeTime }))
    const staff = findLogWriter(bill)!
    refuseUnreadable(call, { userId: staff.userId, customerId: bill.customerId })
    refuseSecondLog(call, bill)
    // The app offers no second reminder for the same visit (`isRemindLog`), so none is refused here.
    salon.remindedOf.add(bill.id)
    call.announceChange('LOG', bill.shopId)
    const { userShopId: shopId, positionNo } = staff
    notifyStaff(backend, salon, staff.userId, {
      title: '服务日志提醒',
      text: `${me.name}提醒您填写${salon.customers.get(bill.customerId)!.name} ${monthAndDay(bill.submitTime)}的服务日志`,
      module: 'CUSTOMER_LOG_REMIND',
      ext: { type: 'LOG_ADD', billId: bill.id, shopId, consumeTime: bill.submitTime, userId: staff.userId, positionNo },
    })
    return ok(null, { message: '提示成功' })
  })
}
