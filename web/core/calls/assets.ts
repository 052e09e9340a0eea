import type { CustomerCard, CustomerProperty } from '../records/assets'
import { consultationDetail, consultationList, type ConsultationDetail, type ConsultationList } from '../records/consultation'
import {
  cardRecord, debtRecord, pointRecord, propertyChange, propertyRecord, purchaseRecord, repaymentRecord, type CardRecord, type DebtRecord,
  type PointRecord, type PropertyChange, type PropertyRecord, type PurchaseRecord, type RepaymentRecord,
} from '../records/history'
import { read, write } from '../request/calls'
import { list, shape, text } from '../request/shape'
import type { Id, YesNo } from '../wire'
import { withoutId } from './convert'

/** Changes a card's remark, or restores a deleted card. */
export const updateCustomerCard = write<Pick<CustomerCard, 'id'> & Partial<Pick<CustomerCard, 'remark' | 'status'>>, null>(
  'PUT /customer/{merchantId}/customer_card/:id', { changes: 'asset' },
)
export const updateProperty = write<Pick<CustomerProperty, 'id' | 'remark'> & { optType: 'editRemark' }, null>(
  'PATCH /customer/{merchantId}/property/:id', { changes: 'asset' },
)

interface CustomerGlobalConfig {
  /** "Y" if amounts are hidden until the user taps them. */
  viewTotalCash?: YesNo
}
export const getCustomerGlobalConfig = read<void, CustomerGlobalConfig>('GET /customer/{merchantId}/customer_global_config', {
  arrives: shape({}, { viewTotalCash: text }),
})

interface HistoryQuery {
  customerId: Id
  pageNum: number
  pageSize: number
}

/** A customer's purchases. `itemType` contains types of items, joined with commas: "NORMAL", "TRIAL", "GOODS". */
export const getConsumeFlow = read<HistoryQuery & { itemType: string }, PurchaseRecord[]>('GET /cashier/{merchantId}/consume_flow', {
  arrives: list(purchaseRecord),
})
/** What a customer received as a gift, used or exchanged. */
export const getPropertyHistory = read<HistoryQuery & { queryType: 'BONUS' | 'SERVICE' | 'SWAP' }, PropertyRecord[]>(
  'GET /customer/{merchantId}/property_history',
  { arrives: list(propertyRecord), sends: query => ({ mode: 'NORMAL', status: 'NORMAL', ...query }) },
)
/** The changes of one of the customer's assets. */
export const getPropertyHistoryDetail = read<HistoryQuery & { propertyId: Id }, PropertyChange[]>(
  'GET /customer/{merchantId}/property_history/:propertyId', { arrives: list(propertyChange) },
)
export const getCardHistory = read<HistoryQuery, CardRecord[]>('GET /customer/{merchantId}/card_history', { arrives: list(cardRecord) })
export const getPointHistory = read<HistoryQuery, PointRecord[]>('GET /customer/{merchantId}/customer_point_history', {
  arrives: list(pointRecord),
})
export const getDebts = read<{ customerId: Id }, DebtRecord[]>('GET /customer/{merchantId}/debt', { arrives: list(debtRecord) })
/** The repayments of a debt. */
export const getRepayments = read<{ customerId: Id; debHistoryId: Id }, RepaymentRecord[]>('GET /customer/{merchantId}/repayment', {
  arrives: list(repaymentRecord),
})

export const getConsultations = read<HistoryQuery, ConsultationList>('GET /medicine/{merchantId}/consult', { arrives: consultationList })
export const getConsultationDetail = read<{ id: Id }, ConsultationDetail>('GET /medicine/{merchantId}/consult_detail/:id', {
  arrives: consultationDetail,
  sends: withoutId,
})
