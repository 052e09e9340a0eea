import type { getConsultationDetail, getConsultations } from '@/core/calls/assets'
import type { Routes } from '../api'
import { found, ok, page } from '../replies'
import { total } from '../salon/payments'
import { refuseUnless } from '../sign-in/roles'

export const consultationRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getConsultations>('GET /medicine/{merchantId}/consult', ({ salon, me, query, customer }) => {
    refuseUnless(me, 'seeCustomerConsultations')
    const { id } = customer(query.customerId)
    const consultations = salon.consultations
      .where(({ customerId }) => customerId === id)
      .sort((one, other) => other.createTs - one.createTs)
    const { content, count } = page(consultations, query)
    const consultList = content.map(
      ({ id, consultNo, createTs, shopId, helpMedicList, consultCondition, arriveStoreType, billList, propertyList }) => {
        const bought = propertyList.filter(({ status }) => status === 'SUCCESS')
        return {
          id,
          consultNo,
          createTs,
          shopId,
          helpMedicList,
          consultCondition,
          arriveStoreType,
          billList,
          propertyList: propertyList.map(({ status, item }) => ({ status, item: item?.map(({ name }) => ({ name })) })),
          status: bought.length ? 'SUCCESS' : 'FAILED',
          amount: total(bought),
        }
      },
    )
    return ok({ consultList }, { count })
  })

  forStaff<typeof getConsultationDetail>('GET /medicine/{merchantId}/consult_detail/:id', ({ salon, id, customer }) => {
    const consultation = found(salon.consultations.get(id))
    return ok({ ...consultation, customer: customer(consultation.customerId) })
  })
}
