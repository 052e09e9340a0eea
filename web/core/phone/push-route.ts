import type { PushPayload } from '../records/push'
import type { SignedInUser } from '../records/staff'
import type { PageName } from '../router/pages'

type Params = Record<string, unknown>
type Details = NonNullable<PushPayload['ext']>

/** The page a push opens, with its parameters. Without a name there is none. */
export interface PushRoute {
  name?: PageName
  params: Params
  /** What decided: the message's type, or "APPROVAL". */
  key: string
}

type ParamsOf = (payload: PushPayload, ext: Details, user?: SignedInUser) => Params

const whole: ParamsOf = payload => ({ ...payload })
const details: ParamsOf = (_, ext) => ({ ...ext })

const appointment: ParamsOf = (_, ext) => ({
  appoint: { ...ext, ...(ext.reservationId ? { id: ext.reservationId } : {}) },
  fromPage: 'appointmentPush',
})

const finishedTarget: ParamsOf = (payload, ext, user) =>
  ext.positionNo === 'admin'
    ? { fromType: 'targetPush' }
    : { ...ext, fromType: 'targetPush', shopId: ext.shopId || payload.shopId || user?.shopId }

const approval: ParamsOf = (_, ext) =>
  ({ id: ext.userAuthorityRecordId, module: 'APPROVAL', type: 'APPROVAL', fromType: 'pushMore' })

const annotation: ParamsOf = (_, { customerId, logId }) => ({ customerMessage: { id: customerId, customerId, logId, selectTab: 4 } })

/** A log that has been written opens among those of its author, else the customer about whom one is to be written. */
const aboutLog = (ext: Details): Pick<PushRoute, 'name' | 'params'> =>
  ext.userNo && ext.logId
    ? { name: 'auditLog', params: { ext: { ...ext } } }
    : { name: 'memberDetail', params: { customerMessage: { ...ext, id: ext.customerId } } }

/** A visit that she, or whoever the message names, hasn't written about. */
const missingLog: ParamsOf = (_, { shopId, userId, positionNo, consumeTime, billId }, user) => ({
  userName_: user?.name,
  defaultOpt_: { shop: [{ id: shopId }], user: [{ id: userId ?? user?.id, positionNo: positionNo ?? user?.managerRole }] },
  startTime_: consumeTime,
  endTime_: consumeTime,
  fromWhere: billId,
})

/** Route and parameters by the message's type. */
const routes = new Map<string, [name: PageName, params: ParamsOf]>([
  ['CUSTOMER_DISTRIBUTION', ['memberSchema', whole]],
  ['RESERVATION_CREATE', ['appointmentInfo', appointment]],
  ['RESERVATION_UPDATE', ['appointmentInfo', appointment]],
  ['RESERVATION_EXPIRED', ['appointmentInfo', appointment]],
  ['RESERVATION_CANCEL', ['appointmentInfo', appointment]],
  ['TODO_ACTION', ['todoMore', whole]],
  ['KPI_SET', ['targetIndex', whole]],
  ['KPI_REMIND', ['targetIndex', whole]],
  ['USER_KPI_CREATE', ['targetIndex', whole]],
  ['USER_KPI_UPDATE', ['targetIndex', whole]],
  ['USER_PRESENT_IN', ['invitation', whole]],
  ['CUSTOMER_PRESENT_OUT', ['invitation', whole]],
  ['CUSTOMER_PRESENT_SHARE', ['invitation', whole]],
  ['CUSTOMER_INVITE_DETAIL', ['invitation', whole]],
  ['USER_PROFIT', ['profit', () => ({ tabName: 'profitBill' })]],
  ['FREE_PRESENT', ['profit', () => ({ tabName: 'profitBill' })]],
  ['BUY_PRESENT', ['profit', () => ({ tabName: 'profitBill' })]],
  ['USER_REPORT', ['reportDetail', details]],
  ['APPROVAL', ['approveDetail', approval]],
  ['KPI_DETAIL_FINISH', ['targetIndex', finishedTarget]],
  ['KPI_DETAIL_MANAGER_REMIND', ['targetIndex', () => ({ fromType: 'targetPush' })]],
  ['LOG_ANNOTATION', ['memberDetail', annotation]],
  ['LOG_ADD', ['logFill', missingLog]],
  ['WECHAT_MESSAGE', ['wechatDetail', details]],
])

const stockNotices = ['STOCK_TRANSFER', 'STOCK_EXPIRING', 'STOCK_EXPIRED']

/** Decides which page a pushed message opens. The payload itself stays as it is. */
export function resolvePushRoute(payload: PushPayload, user?: SignedInUser): PushRoute {
  const { module, ext } = payload
  const key = module === 'APPROVAL' ? 'APPROVAL' : (ext?.type ?? '')
  if (!ext) return { params: { ...payload }, key }

  const [name, paramsOf] = routes.get(key) ?? [undefined, whole]
  const params = paramsOf(payload, ext, user)
  if (key === 'CUSTOMER_LOG_REMIND') return { ...aboutLog(ext), key }
  if (module === 'VI_MONTH_KPI') return { name: 'beauticianPhase', params: { ...params, ext }, key }
  if (module === 'STOCK' && stockNotices.includes(String(ext.code))) {
    return { name: 'demand', params: { ...params, ext, module, id: ext.id }, key }
  }
  return { name, params, key }
}
