import type { CustomerCard, CustomerProperty } from '../records/assets'
import type { Consultation, ConsultationDetail } from '../records/consultation'
import type {
  CardRecord, DebtRecord, PointRecord, PropertyChange, PropertyRecord, PurchaseRecord, RepaymentRecord,
} from '../records/history'
import { read, write } from '../request/calls'
import type { Id, YesNo } from '../wire'
import { withoutId } from './convert'

/** Another remark, or a deleted card back in use. */
export const updateCustomerCard = write<Pick<CustomerCard, 'id'> & Partial<Pick<CustomerCard, 'remark' | 'status'>>, null>(
  'PUT /customer/{merchantId}/customer_card/:id', { changes: 'asset' },
)
export const updateProperty = write<Pick<CustomerProperty, 'id' | 'remark'> & { optType: 'editRemark' }, null>(
  'PATCH /customer/{merchantId}/property/:id', { changes: 'asset' },
)
/** "Y" when sums are to stay covered until somebody asks for them. */
export const getCustomerGlobalConfig = read<void, { viewTotalCash?: YesNo }>('GET /customer/{merchantId}/customer_global_config')

interface HistoryQuery {
  customerId: Id
  pageNum: number
  pageSize: number
}

/** What she has bought; `itemType` holds kinds of items, joined with commas: "NORMAL", "TRIAL", "GOODS". */
export const getConsumeFlow = read<HistoryQuery & { itemType: string }, PurchaseRecord[]>('GET /cashier/{merchantId}/consume_flow')
/** What was given to her, used by her or exchanged. */
export const getPropertyHistory = read<HistoryQuery & { queryType: 'BONUS' | 'SERVICE' | 'SWAP' }, PropertyRecord[]>(
  'GET /customer/{merchantId}/property_history',
  { sends: query => ({ mode: 'NORMAL', status: 'NORMAL', ...query }) },
)
/** What has become of one of her assets. */
export const getPropertyHistoryDetail = read<HistoryQuery & { propertyId: Id }, PropertyChange[]>(
  'GET /customer/{merchantId}/property_history/:propertyId',
)
export const getCardHistory = read<HistoryQuery, CardRecord[]>('GET /customer/{merchantId}/card_history')
export const getPointHistory = read<HistoryQuery, PointRecord[]>('GET /customer/{merchantId}/customer_point_history')
export const getDebts = read<{ customerId: Id }, DebtRecord[]>('GET /customer/{merchantId}/debt')
/** What was paid of a debt, which is named so. */
export const getRepayments = read<{ customerId: Id; debHistoryId: Id }, RepaymentRecord[]>('GET /customer/{merchantId}/repayment')

export const getConsultations = read<HistoryQuery, { consultList?: Consultation[] | null }>('GET /medicine/{merchantId}/consult')
export const getConsultationDetail = read<{ id: Id }, ConsultationDetail>('GET /medicine/{merchantId}/consult_detail/:id', {
  sends: withoutId,
})
