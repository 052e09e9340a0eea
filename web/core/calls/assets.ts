import type { ConsultationDetail } from '../records/consultation'
import { read, write } from '../request/calls'
import type { Id } from '../wire'
import { withoutId } from './convert'

export const updateCustomerCard = write<{ id: Id }>('PUT /customer/{merchantId}/customer_card/:id')
export const updateProperty = write<{ id: Id }>('PATCH /customer/{merchantId}/property/:id')
export const getDebts = read('GET /customer/{merchantId}/debt')
export const getRepayments = read('GET /customer/{merchantId}/repayment')
export const getCardHistory = read('GET /customer/{merchantId}/card_history')
export const getPropertyHistory = read('GET /customer/{merchantId}/property_history')
export const getPropertyHistoryDetail = read<{ propertyId: Id }>(
  'GET /customer/{merchantId}/property_history/:propertyId',
)
export const getPointHistory = read('GET /customer/{merchantId}/customer_point_history')
export const getConsumeFlow = read('GET /cashier/{merchantId}/consume_flow')
export const getConsultations = read('GET /medicine/{merchantId}/consult')
export const getConsultationDetail = read<{ id: Id }, ConsultationDetail>('GET /medicine/{merchantId}/consult_detail/:id', {
  sends: withoutId,
})
