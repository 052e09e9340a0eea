import { asSent, code, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { numberOrText, oneOf, openShape } from '../request/body'
import type { EpochMs, Id } from '../wire'
import { configRecord } from './config'
import { namedRecord, type NamedRecord } from './named'

export interface CustomerAction extends RecordOf<typeof customerAction> {}
export const customerAction = shape({
  id,
  /** Code of a to-do type in the merchant's configuration (`actionType`). */
  type: text,
  /** Name of the to-do type. Only set if the type has been deleted from the merchant's configuration. */
  typeName: optional(text),
  actionTime: optional(time),
  actionStatus: code<'UNFINISHED' | 'FINISHED'>,
  /** The remark of the employee who created the to-do. Only the first text is used. */
  remark: nullable(list(text)),
  feedback: optional(text),
  finishTs: optional(time),
  finishUser: optional(text),
  createTs: optional(time),
  createUser: optional<NamedRecord>(namedRecord),
  customerId: id,
  no: optional(text),
  name: optional(text),
  mobile: optional(text),
  shopId: optional(id),
  ext: optional(asSent<ActionFacts | string>),
  eventId: nullable(id),
  assessmentId: optional(id),
  lastServiceBillId: optional(id),
  /** Id of a batch: to-dos that were created for several customers at once. */
  batchCreateSerial: optional(text),
  /** Id of a series of to-dos. `serialType` says how it repeats: every few days, every month or year, or at growing intervals. */
  batchSerial: optional(text),
  serialType: optional(code<'CYCLES' | 'RECREATE' | 'STEPVISIT'>),
  /** Position of the to-do in a series of repeated to-dos, starting with 1. */
  serialTimes: optional(number),
  /** "Y" until the to-do has been opened. */
  isNewAction: optional(yesNo),
})

type ActionFacts = Record<string, unknown>

interface ActionResult {
  coupons?: { id?: Id; couponPackId?: Id; name: string; num: number }[]
  reservation?: { startTime: EpochMs; endTime: EpochMs; userName?: string | null; property?: { no: string; name: string }[] }
  smsContent?: string
}

/** Something that an employee did to finish a to-do: gave coupons, made a booking or sent a text message. */
export interface ActionEventMapping extends RecordOf<typeof actionEventMapping> {}
export const actionEventMapping = shape({
  id,
  type: code<'COUPON' | 'RESERVATION' | 'SMS'>,
  customerActionId: id,
  customerId: id,
  shopId: optional(id),
  relatedId: optional(id),
  /** For a booking, "NORMAL" if it still exists. For a text message, its delivery status. */
  relatedStatus: optional(text),
  ext: optional(asSent<ActionResult>),
})

export interface ActionEventCreation extends RecordOf<typeof actionEventCreation> {}
export const actionEventCreation = shape({
  type: oneOf('COUPON', 'RESERVATION', 'SMS'),
  customerActionId: id,
  customerId: id,
  shopId: optional(id),
  relatedId: optional(id),
  ext: optional(asSent<ActionResult>),
})

/** The data of a new to-do. It becomes a series of to-dos if `cycles`, `reCreate` or `stepVisit` is set. */
export interface ActionCreation extends RecordOf<typeof actionCreation> {}
export const actionCreation = shape({
  type: text,
  shopId: optional(numberOrText),
  actionTime: needed(time),
  customerId: id,
  customer: shape({ ...namedRecord.fields, no: optional(text), mobile: optional(text) }),
  remark: optional(list(text)),
  /** Number of to-dos in the series. `day` is the number of days between two of them. */
  cycles: optional(numberOrText),
  day: optional(numberOrText),
  reCreate: optional(shape({ type: oneOf('YEAR', 'MONTH'), month: needed(number), day: needed(number), dateType: oneOf('S', 'L') })),
  stepVisit: optional(list(shape({ times: needed(number), day: needed(number) }))),
})

/** Creates the same to-do for many customers, who are selected by their ids or by a filter. */
export interface ActionBatchRequest extends RecordOf<typeof actionBatchRequest> {}
export const actionBatchRequest = openShape({
  type: text,
  shopId: optional(numberOrText),
  actionTime: needed(time),
  remark: optional(list(text)),
  isAll: optional(oneOf('Y')),
  customerIds: optional(list(id)),
  excludeCustomerIds: optional(list(id)),
})

export interface ActionChange extends RecordOf<typeof actionChange> {}
export const actionChange = shape({
  feedback: optional(text),
  actionStatus: optional(oneOf('UNFINISHED', 'FINISHED')),
  isNewAction: optional(oneOf('Y', 'N')),
  /** The new remark. An empty list deletes the existing remark. */
  remark: optional(list(text)),
  /** Id of the batch in which the to-do was created. If it is set, the remark changes for all to-dos in the batch. */
  batchCreateSerial: optional(text),
  shopId: optional(id),
})

/** Icons that a merchant can choose for a type of to-do, by the server's name. Others are ignored, so that the short name is shown. */
const todoIcons = {
  case_iconshengri: 'cake',
  case_icondaodianjilu: 'building-store',
  case_iconxiaofeijilu: 'receipt',
  case_icondianhua: 'phone',
  case_iconduanxin: 'message',
  case_icondaodianzhouqi: 'calendar-repeat',
  case_iconduotiaodongtai1: 'stack-2',
  case_iconchangshijianweidaodian: 'hourglass',
  case_iconchaochangshijian: 'hourglass-off',
  case_iconhuiyuanquanyi: 'crown',
} as const
/**
 * Returns the app's icon for a name that the server has sent. Also accepts the app's own icons, because in a stored configuration, the
 * names have already been replaced.
 */
const todoIcon = (value: unknown) =>
  typeof value === 'string' && Object.hasOwn(todoIcons, value)
    ? todoIcons[value as keyof typeof todoIcons]
    : Object.values(todoIcons).find(icon => icon === value)

export interface ActionType extends RecordOf<typeof actionType> {}
export const actionType = shape({
  ...configRecord.fields,
  icon: optional(todoIcon),
  /** One or two characters that are shown if the type has no icon. */
  shortName: optional(text),
  /** "N" for types that the merchant has added. */
  isDefault: optional(yesNo),
})
