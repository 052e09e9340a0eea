import { dayEnd, dayStart, formatTime, periodOf } from '../format/dates'
import { isAdviser, isBeautician, isHeadOffice, servesCustomers } from '../metadata/roles'
import type { PushDetails, PushPayload } from '../records/push'
import type { ManagerRole, SignedInUser } from '../records/staff'
import { metadata } from '../services'
import type { EpochMs, Id } from '../wire'
import type { Opening, ParamsOf } from './pages'
import { readOneOf, readTimestamp } from './readers'

/**
 * What opens a page from home, the workbench or a push notification. Parameters that don't fit the page fail to compile.
 */

/** The current month of a shop, for an audit. */
export function auditParams(shopId?: Id): ParamsOf<'auditLog'> {
  const now = metadata.getTs()
  return { backParams: { ps: { shopId, startTime: periodOf('month', now).start, endTime: now } } }
}

/** The service logs of an employee on one day. */
export const logParams = (
  employee: { id?: Id; name?: string; positionNo?: ManagerRole }, shopId: Id | undefined, time: EpochMs,
): ParamsOf<'logFill'> => ({
  userName_: employee.name,
  defaultOpt_: { shop: [{ id: shopId }], user: [employee] },
  startTime_: dayStart(time),
  endTime_: dayEnd(time),
})
const ownLogParams = ({ id, name, managerRole, shopId }: SignedInUser, time: EpochMs) =>
  logParams({ id, name, positionNo: managerRole }, shopId, time)

/** The user's messages. Head office gets those of all shops. */
export const messageParams = ({ no = '', managerRole }: SignedInUser, shopId?: Id): ParamsOf<'pushMore'> =>
  isHeadOffice(managerRole) ? { userNo: no } : { userNo: no, shopId }

/** An adviser with a group sees the logs of its members. */
const seesOthersLogs = ({ managerRole, groupNo }: SignedInUser) =>
  !servesCustomers(managerRole) || (isAdviser(managerRole) && !!groupNo)
const readRole = readOneOf('MERCHANT', 'SHOP', 'FIRST', 'SECOND')

/** By the key of the tile. */
const tileOpenings: Record<string, (user: SignedInUser, shopId?: Id) => Opening> = {
  reservation: (_, shopId) => ({ name: 'appointment', params: { shopId } }),
  attendance: ({ managerRole }, shopId) => ({ name: servesCustomers(managerRole) ? 'attendanceNote' : 'attendanceRoster', params: { shopId } }),
  userPush: (user, shopId) => ({ name: 'pushMore', params: messageParams(user, shopId) }),
  todoMore: ({ no = '' }, shopId) => ({ name: 'todoMore', params: { shopId, userNo: no } }),
  kpi: (_, shopId) => ({ name: 'targetIndex', params: { shopId } }),
  approve: () => ({ name: 'approve' }),
  auditLog: (_, shopId) => ({ name: 'auditLog', params: { openAuditLog: true, ...auditParams(shopId) } }),
  conversationAI: () => ({ name: 'conversationAI' }),
  serviceLog: (user, shopId) =>
    seesOthersLogs(user) ? { name: 'serviceLog', params: { shopId } } : { name: 'logFill', params: ownLogParams(user, metadata.getTs()) },
  addReport: (_, shopId) => ({ name: 'report', params: { shopId, openAddReport: true } }),
  report: (_, shopId) => ({ name: 'report', params: { shopId } }),
  customer: (_, shopId) => ({ name: 'memberSchema', params: { shopId } }),
  searchCustomer: (_, shopId) => ({ name: 'memberSchema', params: { shopId, openSearch: true } }),
  addCustomer: (_, shopId) => ({ name: 'memberSchema', params: { shopId, openAdd: true } }),
  memberComment: (_, shopId) => ({ name: 'memberComment', params: { shopId } }),
  ranked: (_, shopId) => ({ name: 'ranked', params: { shopId } }),
  profit: (_, shopId) => ({ name: 'profit', params: { shopId } }),
  invitation: (_, shopId) => ({ name: 'invitation', params: { shopId } }),
  beautician: ({ managerRole }) => ({ name: isBeautician(managerRole) ? 'beauticianPhase' : 'jurisdictionPhase' }),
  adviserPhase: () => ({ name: 'adviserPhase' }),
  shopOwnerPlan: () => ({ name: 'shopOwnerPlan' }),
  shopOwnerPhase: () => ({ name: 'shopOwnerPhase' }),
}

/** The page that a tile opens, or `undefined` if there is none. */
export const tileOpening = (key: string, user: SignedInUser, shopId?: Id) =>
  Object.hasOwn(tileOpenings, key) ? tileOpenings[key]!(user, shopId) : undefined

interface Push {
  payload: PushPayload
  ext: PushDetails
  user: SignedInUser
}
type OpenedByPush = (push: Push) => Opening | undefined

const booking: OpenedByPush = ({ ext: { id, reservationId = id } }) =>
  reservationId ? { name: 'appointmentInfo', params: { appoint: { id: reservationId } } } : undefined

const target: OpenedByPush = ({ payload: { module, shopId }, ext }) => ({ name: 'targetIndex', params: { module, shopId, ext } })
const finishedTarget: OpenedByPush = ({ payload, ext, user }) => {
  const shopId = ext.shopId || payload.shopId || user.shopId
  const details = ext.positionNo === 'admin' ? {} : { ...ext, shopId }
  return { name: 'targetIndex', params: { ...details, fromType: 'targetPush' } }
}

const invitation: OpenedByPush = ({ payload: { module }, ext }) => ({ name: 'invitation', params: { module, ext } })
const earnings: OpenedByPush = () => ({ name: 'profit', params: { tabName: 'profitBill' } })

/** A log that was written, or the customer to write one about. */
const log: OpenedByPush = ({ ext }) => {
  const { type, userNo, logId, shopId, customerId: id, consumeTime } = ext
  if (userNo && logId) return { name: 'auditLog', params: { ext: { userNo, logId, shopId } } }
  const day = typeof consumeTime === 'number' ? formatTime(consumeTime) : consumeTime
  return id ? { name: 'memberDetail', params: { customerMessage: { id, type, consumeTime: day } } } : undefined
}
const annotation: OpenedByPush = ({ ext: { customerId: id, logId } }) =>
  id ? { name: 'memberDetail', params: { customerMessage: { id, logId, selectTab: 4 } } } : undefined
const missingLog: OpenedByPush = ({ ext, user }) => {
  const { id, name, managerRole } = user
  const employee = { id: ext.userId ?? id, name, positionNo: readRole(ext.positionNo) ?? managerRole }
  const time = readTimestamp(ext.consumeTime) ?? metadata.getTs()
  return { name: 'logFill', params: { ...logParams(employee, ext.shopId, time), fromWhere: ext.billId } }
}

/** By the notification's type; those of a few modules by the module. */
const pushOpenings: Record<string, OpenedByPush> = {
  CUSTOMER_DISTRIBUTION: () => ({ name: 'memberSchema' }),
  RESERVATION_CREATE: booking,
  RESERVATION_UPDATE: booking,
  RESERVATION_EXPIRED: booking,
  RESERVATION_CANCEL: booking,
  TODO_ACTION: ({ payload: { shopId } }) => ({ name: 'todoMore', params: { shopId } }),
  KPI_SET: target,
  KPI_REMIND: target,
  USER_KPI_CREATE: target,
  USER_KPI_UPDATE: target,
  KPI_DETAIL_FINISH: finishedTarget,
  KPI_DETAIL_MANAGER_REMIND: () => ({ name: 'targetIndex', params: { fromType: 'targetPush' } }),
  USER_PRESENT_IN: invitation,
  CUSTOMER_PRESENT_OUT: invitation,
  CUSTOMER_PRESENT_SHARE: invitation,
  CUSTOMER_INVITE_DETAIL: invitation,
  USER_PROFIT: earnings,
  FREE_PRESENT: earnings,
  BUY_PRESENT: earnings,
  USER_REPORT: ({ ext: { id, ...report } }) => (id ? { name: 'reportDetail', params: { ...report, id } } : undefined),
  CUSTOMER_LOG_REMIND: log,
  LOG_ANNOTATION: annotation,
  LOG_ADD: missingLog,
  WECHAT_MESSAGE: ({ ext }) => ({ name: 'wechatDetail', params: ext }),
  APPROVAL: ({ ext: { userAuthorityRecordId: id } }) => (id ? { name: 'approveDetail', params: { id, fromType: 'pushMore' } } : undefined),
  VI_MONTH_KPI: ({ ext }) => ({ name: 'beauticianPhase', params: { ext } }),
  STOCK: ({ ext }) => ({ name: 'demand', params: { ext } }),
}

const stockNotices = ['STOCK_TRANSFER', 'STOCK_EXPIRING', 'STOCK_EXPIRED']
const isOpenedByModule = (module: string, { code = '' }: PushDetails) =>
  module === 'APPROVAL' || module === 'VI_MONTH_KPI' || (module === 'STOCK' && stockNotices.includes(code))

/** The page that a push notification or a message opens, or `undefined` if there is none. */
export function pushOpening(payload: PushPayload, user: SignedInUser) {
  const { module = '', ext = {} } = payload
  const kind = isOpenedByModule(module, ext) ? module : (ext.type ?? '')
  return Object.hasOwn(pushOpenings, kind) ? pushOpenings[kind]!({ payload, ext, user }) : undefined
}
