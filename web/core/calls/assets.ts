import type { AssetChange, CardChange } from '../records/assets'
import { consultationDetail, consultationList, type ConsultationDetail, type ConsultationList } from '../records/consultation'
import {
  cardRecord,
  debtRecord,
  pointRecord,
  propertyChange,
  propertyRecord,
  purchaseRecord,
  repaymentRecord,
  type CardRecord,
  type DebtRecord,
  type PointRecord,
  type PropertyChange,
  type PropertyRecord,
  type PurchaseRecord,
  type RepaymentRecord,
} from '../records/history'
import { read, write } from '../request/calls'
import { list, optional, shape, yesNo } from '../request/shape'
import type { CommaSeparated, Id, Paging, YesNo } from '../wire'
import { withoutId } from './convert'

export const updateCustomerCard = write<CardChange, null>('PUT /customer/{merchantId}/customer_card/:id', { changes: 'asset' })
/** Changes the remark of a service, product or package that a customer has bought. */
export const updateProperty = write<AssetChange, null>('PATCH /customer/{merchantId}/property/:id', { changes: 'asset' })

interface CustomerGlobalConfig {
  /** "Y" if the page of a customer hides amounts until the user taps them. */
  viewTotalCash?: YesNo
}
export const getCustomerGlobalConfig = read<void, CustomerGlobalConfig>('GET /customer/{merchantId}/customer_global_config', {
  returns: shape({ viewTotalCash: optional(yesNo) }),
})

interface HistoryQuery extends Paging {
  customerId: Id
}

/** Loads a customer's purchases. `itemType` selects kinds of items: "NORMAL", "TRIAL", "GOODS". */
export const getConsumeFlow = read<HistoryQuery & { itemType: CommaSeparated }, PurchaseRecord[]>(
  'GET /cashier/{merchantId}/consume_flow',
  {
    returns: list(purchaseRecord),
  },
)
/** Loads a customer's gifts (`queryType` "BONUS"), used assets ("SERVICE") or exchanges ("SWAP"). */
export const getPropertyHistory = read<HistoryQuery & { queryType: 'BONUS' | 'SERVICE' | 'SWAP' }, PropertyRecord[]>(
  'GET /customer/{merchantId}/property_history',
  { returns: list(propertyRecord), sends: query => ({ mode: 'NORMAL', status: 'NORMAL', ...query }) },
)
export const getPropertyHistoryDetail = read<HistoryQuery & { propertyId: Id }, PropertyChange[]>(
  'GET /customer/{merchantId}/property_history/:propertyId',
  { returns: list(propertyChange) },
)
export const getCardHistory = read<HistoryQuery, CardRecord[]>('GET /customer/{merchantId}/card_history', { returns: list(cardRecord) })
export const getPointHistory = read<HistoryQuery, PointRecord[]>('GET /customer/{merchantId}/customer_point_history', {
  returns: list(pointRecord),
})
export const getDebts = read<{ customerId: Id }, DebtRecord[]>('GET /customer/{merchantId}/debt', { returns: list(debtRecord) })
export const getRepayments = read<{ customerId: Id; debHistoryId: Id }, RepaymentRecord[]>('GET /customer/{merchantId}/repayment', {
  returns: list(repaymentRecord),
})

export const getConsultations = read<HistoryQuery, ConsultationList>('GET /medicine/{merchantId}/consult', { returns: consultationList })
export const getConsultationDetail = read<{ id: Id }, ConsultationDetail>('GET /medicine/{merchantId}/consult_detail/:id', {
  returns: consultationDetail,
  sends: withoutId,
})
