import type { Id } from '@/core/wire'
import { ids, type Routes } from '../api'
import { ok, page } from '../replies'
import type { Customer, CustomerAction, CustomerEvent, EventType } from '../salon/records'
import { day, midnight } from '../salon/time'

/** By which columns a list may be sorted, as the web app names them. */
const columns: Record<string, (action: CustomerAction) => number> = {
  'a.ACTION_TIME': action => action.actionTime,
  'a.CREATE_TS': action => action.createTs,
}

const list = (text?: string) => text?.split(',').filter(Boolean)

/** Whether one of these staff numbers looks after her, as adviser or beautician. */
function isOf(customer: Customer, { adviserNos, beauticianNos }: Record<string, string | undefined>) {
  const advisers = list(adviserNos)
  const beauticians = list(beauticianNos)
  if (!advisers?.length && !beauticians?.length) return true
  return !!advisers?.includes(customer.distributionUserNo!) || !!beauticians?.includes(customer.distributionSubUserNo!)
}

const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)

/** What there is to do about customers, and what the system has noticed about them. */
export const toDoRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /customer/{merchantId}/todo', ({ customers, salon, query }) => {
    const { shopIds, actionTime, actionStatus, orderCloums = '', orderSorts } = query
    const shops = ids(shopIds)
    const today = midnight(Date.now())
    const hers = new Map(
      customers().filter(each => (!shops.length || shops.includes(each.shopId!)) && isOf(each, query)).map(each => [each.id, each]),
    )
    const valueOf = columns[orderCloums] ?? columns['a.ACTION_TIME']
    const turn = orderSorts === 'desc' ? -1 : 1
    const rows = salon.actions
      .where(action => hers.has(action.customerId)
        && (!actionStatus || action.actionStatus === actionStatus)
        && (actionTime !== 'TODAY' || (action.actionTime >= today && action.actionTime < today + day)))
      .sort((a, b) => turn * (valueOf(a) - valueOf(b)) || a.id - b.id)
    const { content, count } = page(rows, query)
    return ok(content.map(action => ({ ...hers.get(action.customerId), ...action })), { count })
  })

  forStaff('GET /customer/{merchantId}/event_num', ({ customers, salon, query }) => {
    const shops = ids(query.shopId)
    // here staff are named by id, not by number
    const staffNos = (userIds?: string) => ids(userIds).map(id => salon.staff.get(id)?.no).join()
    const staff = { adviserNos: staffNos(query.adviserNos), beauticianNos: staffNos(query.beauticianNos) }
    const hers = new Set<Id>(
      customers().filter(each => (!shops.length || shops.includes(each.shopId!)) && isOf(each, staff)).map(each => each.id),
    )
    const open = salon.events.where(each => each.eventStatus === 'UNFINISHED' && each.status === 'NORMAL' && hers.has(each.customerId))
    const today = midnight(Date.now())
    const count = (type: EventType, test: (event: CustomerEvent) => boolean = () => true) =>
      open.filter(event => event.eventType === type && test(event)).length
    const isNew = ({ createTs }: CustomerEvent) => createTs >= today
    return ok({
      longTimeActionCount: count('SERVICE'),
      longTimeActionNewCount: count('SERVICE', isNew),
      birthActionCount: count('BIRTH'),
      birthActionNewCount: count('BIRTH', isNew),
      rightsActionCount: count('RIGHTS'),
      rightsActionNewCount: count('RIGHTS', isNew),
      rightsRemindCount: count('RIGHTS_REMIND'),
      rightsRemindNewCount: count('RIGHTS_REMIND', isNew),
      assessmentCount: count('ASSESSMENT'),
      assessmentNewCount: count('ASSESSMENT', isNew),
      gradeRemindCount: 0,
    })
  })

  /** The customers of a shop, or of a department of it, that she may see. */
  const scopeOf = (customers: Customer[], { shopId, departmentNo }: Record<string, string | undefined>) =>
    new Set(customers
      .filter(each => (!Number(shopId) || each.shopId === Number(shopId)) && (!departmentNo || each.departmentNo === departmentNo))
      .map(each => each.id))

  forStaff('GET /customer/{merchantId}/customer_action_summary', ({ customers, salon, query }) => {
    const { startTime = 0, endTime = Infinity } = query
    const isIn = (time: number) => time >= Number(startTime) && time <= Number(endTime)
    const hers = scopeOf(customers(), query)
    const actions = salon.actions.where(action => hers.has(action.customerId) && isIn(action.actionTime))
    const finished = actions.filter(action => action.actionStatus === 'FINISHED').length
    return ok({
      count: {
        totalCountNum: actions.length,
        newCountNum: actions.filter(action => isIn(action.createTs)).length,
        finishedCountNum: finished,
        unFinishedCountNum: actions.length - finished,
        finishedCountRate: `${percent(finished, actions.length)}%`,
      },
    })
  })

  forStaff('GET /customer/{merchantId}/customer_log_summary', ({ customers, salon, query }) => {
    const { startTime = 0, endTime = Infinity } = query
    const hers = scopeOf(customers(), query)
    const logs = salon.logs.where(log =>
      hers.has(log.customerId) && log.status === 'NORMAL'
      && log.consumeTime >= Number(startTime) && log.consumeTime <= Number(endTime))
    const templates = salon.metadata.models.logTpl as { code: string; title: string }[]
    return ok({
      count: [
        { logTplCode: 'ALL', logTplName: '全部', count: logs.length },
        ...templates.map(({ code, title }) =>
          ({ logTplCode: code, logTplName: title, count: logs.filter(log => log.logTplCode === code).length })),
      ],
    })
  })
}
