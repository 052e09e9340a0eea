import { signedInUser, type SignedInUser } from '../records/staff'
import type { RequestClient } from '../request/client'
import { fillPath } from '../request/path'
import { readContent } from '../request/shape'
import type { Id } from '../wire'

/*
 * The two calls of the metadata store. It is created before the services can be imported, so it passes the request client;
 * everything else imports these calls from `staff.ts` and `merchant.ts`.
 */

/** Loads the staff record of a user; `false` if the server has none. */
export async function fetchStaffUser(request: RequestClient, user: { merchantId?: Id; id?: Id }) {
  if (!user.id) throw { content: 'getUser接口, 没有员工id' }
  const url = fillPath('/user/:merchantId/user/:id', name => user[name as keyof typeof user])
  // The role that other requests send is part of this record.
  const reply = await request<SignedInUser>({ method: 'GET', url, not_managerRole: true })
  return reply.code === 'SUCCESS' && { ...reply, content: readContent('GET /user/:merchantId/user/:id', signedInUser, reply.content) }
}

/** Loads the record of the current merchant. */
export const fetchMerchantInfo = (request: RequestClient, query: object = {}) =>
  request<Record<string, unknown>>({ method: 'GET', url: '/merchant/{merchantId}', params: { ...query } })
