/*
 * Combines the rows that a salon stores for one WeCom contact, one for each employee who has added
 * it, into a single reply. The first row supplies the name, the picture and the link to the
 * customer, and all rows together supply the followers.
 */
import type { getExternalContact } from '@/core/calls/wecom'
import type { Routes } from '../api'
import { found, ok } from '../replies'
import { seesCustomer } from '../sign-in/roles'

/**
 * Adds the endpoint that returns a contact as WeCom's server knows it. The response only contains the mobile number if the user has added
 * the contact.
 */
export const externalContactRoutes: Routes = ({ forStaff }, { accounts, wecom }) => {
  forStaff<typeof getExternalContact>('GET /wecom/{merchantId}/external_contact', ({ salon, me, role, query, request }) => {
    const contacts = salon.contacts.where(({ weComCustomerId }) => weComCustomerId === query.userId)
    const { weComCustomerName, avatar, mobile, qyrCustomerId } = found(contacts[0])
    const followers = contacts.flatMap(({ qyrUserId, weComRemark }) => {
      // An employee whose staff record belongs to no account is left out of the followers.
      const account = accounts.all().find(({ posts }) => posts.some(({ staff }) => staff.id === qyrUserId))
      // The remark is stored as JSON. An empty one is read as `{}` and leads to an empty remark.
      return account ? [{ userid: wecom.userId(account), remark: JSON.parse(weComRemark || '{}').remark ?? '' }] : []
    })
    const isOwnContact = contacts.some(({ qyrUserId }) => qyrUserId === me.id)
    const customer = salon.customers.get(qyrCustomerId!)
    // The contact's own number comes first. The customer's number only fills the gap if the user
    // may see that customer.
    const knownMobile = mobile ?? (customer && seesCustomer(me, role, customer) ? customer.mobile : undefined)
    return ok({
      name: weComCustomerName,
      avatar: avatar && `http://${request.headers.host}/${avatar}`,
      ...(isOwnContact && { mobile: knownMobile }),
      respBody: { follow_user: followers },
    })
  })
}
