import type { getExternalContact } from '@/core/calls/wecom'
import type { Routes } from '../api'
import { found, ok } from '../replies'

export const externalContactRoutes: Routes = ({ forStaff }, { accounts, wecom }) => {
  forStaff<typeof getExternalContact>('GET /wecom/{merchantId}/external_contact', ({ salon, me, query, request }) => {
    const contacts = salon.contacts.where(({ weComCustomerId }) => weComCustomerId === query.userId)
    const { weComCustomerName, avatar, mobile, qyrCustomerId } = found(contacts[0])
    const followers = contacts.flatMap(({ qyrUserId, weComRemark }) => {
      const account = accounts.all().find(({ posts }) => posts.some(({ staff }) => staff.id === qyrUserId))
      return account ? [{ userid: wecom.userId(account), remark: JSON.parse(weComRemark || '{}').remark ?? '' }] : []
    })
    const isOwnContact = contacts.some(({ qyrUserId }) => qyrUserId === me.id)
    return ok({
      name: weComCustomerName,
      avatar: avatar && `http://${request.headers.host}/${avatar}`,
      ...(isOwnContact && { mobile: mobile ?? salon.customers.get(qyrCustomerId!)?.mobile }),
      respBody: { follow_user: followers },
    })
  })
}
