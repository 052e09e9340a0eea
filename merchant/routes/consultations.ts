/*
 * Answers a single consultation, found by its id, and adds to it the customer whom its customerId
 * names, as the customer helper returns her.
 */
import type { getConsultationDetail } from '@/core/calls/assets'
import type { Routes } from '../api'
import { found, ok } from '../replies'

/** What customers were advised about. */
export const consultationRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getConsultationDetail>('GET /medicine/{merchantId}/consult_detail/:id', ({ salon, id, customer }) => {
    const consultation = found(salon.consultations.get(id))
    return ok({ ...consultation, customer: customer(consultation.customerId) })
  })
}
