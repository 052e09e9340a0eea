import type { checkCustomerMobile, deleteCustomerRemark, getDistributionCount } from '@/core/calls/customers'
import type { Id } from '@/core/wire'
import type { Routes } from '../api'
import { ok, Refusal } from '../replies'
import { midnight } from '../salon/time'
import { isIn } from '../scope'

/** Customers: who they are, and whose mobile is whose. */
export const customerRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof checkCustomerMobile>('GET /customer/{merchantId}/customer_mobile_check', ({ salon, query }) => {
    const holders = salon.customers.where(each => each.mobile === query.mobile)
    if (holders.some(each => each.shopId === Number(query.shopId))) {
      throw new Refusal('ADD_CUSTOMER_MOBILE_EXISTS', '该手机号码已经被使用')
    }
    if (holders.some(each => each.shopId)) throw new Refusal('ADD_SHOP_CUSTOMER', '该手机号已经被其他门店使用')
    if (holders.length) throw new Refusal('ADD_MERCHANT_CUSTOMER', '该手机号为总部会员')
    return ok()
  })

  /** Customers whose files were opened in the last days, and who are hers. */
  forStaff<typeof getDistributionCount>('GET /customer/{merchantId}/num_of_distribution_new', ({ customers, query }) => {
    const since = midnight(Date.now(), -6)
    return ok(customers().filter(isIn(query)).filter(each => each.createTs >= since).length)
  })

  forStaff<typeof deleteCustomerRemark>('DELETE /customer/{merchantId}/customer_remark/:id', ({ salon, id }) => {
    const remarks = salon.metadata.models.customerRemark as { id: Id }[]
    const place = remarks.findIndex(remark => remark.id === id)
    if (place < 0) throw new Refusal('NOT_FOUND', '该备注已经被删除')
    remarks.splice(place, 1)
    salon.metadata.touch('customerRemark')
    return ok(null, { message: '删除成功' })
  })
}
