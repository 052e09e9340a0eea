import type { SignedInUser } from '../records/staff'
import type { RequestClient } from '../request/client'
import { fillPath } from '../request/path'
import type { Id } from '../wire'

/*
 * The two records the metadata store asks for itself. It is made before there are services to import, so it hands over
 * the request client; everybody else finds these calls in `staff.ts` and `merchant.ts`.
 */

/** The staff record of a user; false when the server has none. */
export async function fetchStaffUser(request: RequestClient, user: { merchantId?: Id; id?: Id }) {
  if (!user.id) throw { content: 'getUser接口, 没有员工id' }
  const url = fillPath('/user/:merchantId/user/:id', name => user[name as keyof typeof user])
  // The role that goes with other calls is read from this very record.
  const reply = await request<SignedInUser>({ method: 'GET', url, not_managerRole: true })
  return reply.code === 'SUCCESS' && reply
}

/** The record of the current merchant. */
export const fetchMerchantInfo = (request: RequestClient, query: object = {}) =>
  request<Record<string, unknown>>({ method: 'GET', url: '/merchant/{merchantId}', params: { ...query } })
