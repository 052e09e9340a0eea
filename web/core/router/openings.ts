import { getNow } from '../format/clock'
import { dayEnd, dayStart, formatTime, periodOf } from '../format/dates'
import { isAdviser, isBeautician, isHeadOffice, isShopOwner, servesCustomers } from '../metadata/roles'
import type { PushDetails, PushPayload } from '../records/push'
import type { ManagerRole, SignedInUser } from '../records/staff'
import type { EpochMs, Id } from '../wire'
import type { Opening, ParamsOf } from './pages'
import { readOneOf, readTimestamp } from './readers'

/** Parameters for checking the service logs of a shop in the current month. */
export function auditParams(shopId?: Id): ParamsOf<'auditLog'> {
  const now = getNow()
  return { backParams: { ps: { shopId, startTime: periodOf('month', now).start, endTime: now } } }
}

/** Parameters for showing an employee's service logs of a day. */
const logParams = (
  employee: { id?: Id; name?: string; positionNo?: ManagerRole },
  shopId: Id | undefined,
  time: EpochMs,
): ParamsOf<'logFill'> => ({
  userName_: employee.name,
  defaultOpt_: { shop: [{ id: shopId }], user: [employee] },
  startTime_: dayStart(time),
  endTime_: dayEnd(time),
})
const ownLogParams = ({ id, name, managerRole, shopId }: SignedInUser, time: EpochMs) =>
  logParams({ id, name, positionNo: managerRole }, shopId, time)

/** Parameters for the user's notifications. Users of head office see those of all shops. */
export const messageParams = ({ no = '', managerRole }: SignedInUser, shopId?: Id): ParamsOf<'pushMore'> =>
  isHeadOffice(managerRole) ? { userNo: no } : { userNo: no, shopId }

/**
 * Parameters for the user's to-dos. Shop owners have no customers of their own, so they see the to-dos of all employees, as on
 * the home page.
 */
export const todoParams = ({ no = '', managerRole }: SignedInUser, shopId?: Id) => ({
  shopId,
  userNo: isShopOwner(managerRole) ? '-1' : no,
})

/** Whether the user manages the service logs of other employees. Advisers do if they have a group. */
const seesOthersLogs = ({ managerRole, groupNo }: SignedInUser) => !servesCustomers(managerRole) || (isAdviser(managerRole) && !!groupNo)
const readRole = readOneOf('MERCHANT', 'SHOP', 'FIRST', 'SECOND')

/** The page that each tile on the home page and workbench opens. */
const tileOpenings: Record<string, (user: SignedInUser, shopId?: Id) => Opening> = {
  reservation: (_, shopId) => ({ name: 'appointment', params: { shopId } }),
  attendance: ({ managerRole }, shopId) => ({
    name: servesCustomers(managerRole) ? 'attendanceNote' : 'attendanceRoster',
    params: { shopId },
  }),
  userPush: (user, shopId) => ({ name: 'pushMore', params: messageParams(user, shopId) }),
  todoMore: (user, shopId) => ({ name: 'todoMore', params: todoParams(user, shopId) }),
  kpi: (_, shopId) => ({ name: 'targetIndex', params: { shopId } }),
  approve: () => ({ name: 'approve' }),
  auditLog: (_, shopId) => ({ name: 'auditLog', params: { openAuditLog: true, ...auditParams(shopId) } }),
  conversationAI: () => ({ name: 'conversationAI' }),
  serviceLog: (user, shopId) =>
    seesOthersLogs(user) ? { name: 'serviceLog', params: { shopId } } : { name: 'logFill', params: ownLogParams(user, getNow()) },
  addReport: (_, shopId) => ({ name: 'report', params: { shopId, openAddReport: true } }),
  report: (_, shopId) => ({ name: 'report', params: { shopId } }),
  customer: (_, shopId) => ({ name: 'memberSchema', params: { shopId } }),
  searchCustomer: (_, shopId) => ({ name: 'memberSchema', params: { shopId, openSearch: true } }),
  addCustomer: (_, shopId) => ({ name: 'memberSchema', params: { shopId, openAdd: true } }),
  memberComment: (_, shopId) => ({ name: 'memberComment', params: { shopId } }),
  // Without a shop, because the ranking starts with the shops that were chosen there last.
  ranked: () => ({ name: 'ranked' }),
  profit: (_, shopId) => ({ name: 'profit', params: { shopId } }),
  invitation: (_, shopId) => ({ name: 'invitation', params: { shopId } }),
  beautician: ({ managerRole }) => ({ name: isBeautician(managerRole) ? 'beauticianPhase' : 'jurisdictionPhase' }),
  adviserPhase: () => ({ name: 'adviserPhase' }),
  shopOwnerPlan: () => ({ name: 'shopOwnerPlan' }),
  shopOwnerPhase: () => ({ name: 'shopOwnerPhase' }),
}

/** Returns the page that a tile opens, or `undefined` if there is none. */
export const tileOpening = (key: string, user: SignedInUser, shopId?: Id) =>
  Object.hasOwn(tileOpenings, key) ? tileOpenings[key]!(user, shopId) : undefined

interface Push {
  payload: PushPayload
  ext: PushDetails
  user: SignedInUser
}
type OpenedByPush = (push: Push) => Opening | undefined

const bookingOpening: OpenedByPush = ({ ext: { id, reservationId = id } }) =>
  reservationId ? { name: 'appointmentInfo', params: { appoint: { id: reservationId } } } : undefined

/** Opens the to-dos of the day on which the notification was sent. */
const todoOpening: OpenedByPush = ({ payload: { shopId, userNo, actionTime, sendTime }, user }) => {
  const own = todoParams(user, shopId || user.shopId)
  return { name: 'todoMore', params: { ...own, ...(userNo && { userNo: String(userNo) }), actionTime, sendTime: readTimestamp(sendTime) } }
}

const targetOpening: OpenedByPush = ({ payload: { module, shopId }, ext }) => ({ name: 'targetIndex', params: { module, shopId, ext } })
const finishedTargetOpening: OpenedByPush = ({ payload, ext, user }) => {
  const shopId = ext.shopId || payload.shopId || user.shopId
  const details = ext.positionNo === 'admin' ? {} : { ...ext, shopId }
  return { name: 'targetIndex', params: { ...details, fromType: 'targetPush' } }
}

const chatOpening: OpenedByPush = ({ payload, ext, user }) => {
  const shopId = ext.shopId || payload.shopId || user.shopId
  return shopId ? { name: 'wechatDetail', params: { ...ext, shopId } } : undefined
}

const invitationOpening: OpenedByPush = ({ payload: { module }, ext }) => ({ name: 'invitation', params: { module, ext } })
const earningsOpening: OpenedByPush = () => ({ name: 'profit', params: { tabName: 'profitBill' } })

/** Opens a service log, or the customer whose visit has no log yet. */
const logOpening: OpenedByPush = ({ ext }) => {
  const { type, userNo, logId, shopId, customerId: id, consumeTime } = ext
  if (userNo && logId) return { name: 'auditLog', params: { ext: { userNo, logId, shopId } } }
  const day = typeof consumeTime === 'number' ? formatTime(consumeTime) : consumeTime
  return id ? { name: 'memberDetail', params: { customerMessage: { id, type, consumeTime: day } } } : undefined
}
const annotationOpening: OpenedByPush = ({ ext: { customerId: id, logId } }) =>
  id ? { name: 'memberDetail', params: { customerMessage: { id, logId, selectTab: 4 } } } : undefined
const missingLogOpening: OpenedByPush = ({ ext, user }) => {
  const { id, name, managerRole } = user
  const employee = { id: ext.userId ?? id, name, positionNo: readRole(ext.positionNo) ?? managerRole }
  const time = readTimestamp(ext.consumeTime) ?? getNow()
  return { name: 'logFill', params: { ...logParams(employee, ext.shopId, time), fromWhere: ext.billId } }
}

/** The page that each push notification opens, by the notification's type. A few modules have their own entry. */
const pushOpenings: Record<string, OpenedByPush> = {
  CUSTOMER_DISTRIBUTION: () => ({ name: 'memberSchema' }),
  RESERVATION_CREATE: bookingOpening,
  RESERVATION_UPDATE: bookingOpening,
  RESERVATION_EXPIRED: bookingOpening,
  RESERVATION_CANCEL: bookingOpening,
  TODO_ACTION: todoOpening,
  KPI_SET: targetOpening,
  KPI_REMIND: targetOpening,
  USER_KPI_CREATE: targetOpening,
  USER_KPI_UPDATE: targetOpening,
  KPI_DETAIL_FINISH: finishedTargetOpening,
  KPI_DETAIL_MANAGER_REMIND: () => ({ name: 'targetIndex', params: { fromType: 'targetPush' } }),
  USER_PRESENT_IN: invitationOpening,
  CUSTOMER_PRESENT_OUT: invitationOpening,
  CUSTOMER_PRESENT_SHARE: invitationOpening,
  CUSTOMER_INVITE_DETAIL: invitationOpening,
  USER_PROFIT: earningsOpening,
  FREE_PRESENT: earningsOpening,
  BUY_PRESENT: earningsOpening,
  USER_REPORT: ({ ext: { id, ...report } }) => (id ? { name: 'reportDetail', params: { ...report, id } } : undefined),
  CUSTOMER_LOG_REMIND: logOpening,
  LOG_ANNOTATION: annotationOpening,
  LOG_ADD: missingLogOpening,
  WECHAT_MESSAGE: chatOpening,
  APPROVAL: ({ ext: { userAuthorityRecordId: id } }) => (id ? { name: 'approveDetail', params: { id, fromType: 'pushMore' } } : undefined),
  VI_MONTH_KPI: ({ ext }) => ({ name: 'beauticianPhase', params: { ext } }),
  STOCK: ({ ext }) => ({ name: 'demand', params: { ext } }),
}

const stockNotices = ['STOCK_TRANSFER', 'STOCK_EXPIRING', 'STOCK_EXPIRED']
const isOpenedByModule = (module: string, { code = '' }: PushDetails) =>
  module === 'APPROVAL' || module === 'VI_MONTH_KPI' || (module === 'STOCK' && stockNotices.includes(code))

/** Returns the page that a push notification opens, or `undefined` if there is none. */
export function pushOpening(payload: PushPayload, user: SignedInUser) {
  const { module = '', ext = {} } = payload
  const kind = isOpenedByModule(module, ext) ? module : (ext.type ?? '')
  return Object.hasOwn(pushOpenings, kind) ? pushOpenings[kind]!({ payload, ext, user }) : undefined
}
