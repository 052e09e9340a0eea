import { signedInUser, type SignedInUser } from '../records/staff'
import type { RequestClient } from '../request/client'
import { fillPath } from '../request/path'
import { createRequestId } from '../request/send-once'
import { readContent } from '../request/shape'
import type { Id } from '../wire'

/**
 * Loads a user's staff record, or resolves with `false` if the server refuses. Only for the metadata store, which is created before
 * `request`; everything else calls `getStaffUser`.
 */
export async function fetchStaffUser(request: RequestClient, user: { merchantId?: Id; id?: Id }) {
  if (!user.id) throw { content: 'getUser接口, 没有员工id' }
  const url = fillPath('/user/:merchantId/user/:id', name => user[name as keyof typeof user])
  // Sends no role, because the user's role is only known from the response. Sends a request id although nothing is changed, because this is
  // the first reply after a sign-in that tells whether the server recognises repeated requests.
  const reply = await request<SignedInUser>({ method: 'GET', url, not_managerRole: true, requestId: createRequestId() })
  return reply.code === 'SUCCESS' && { ...reply, content: readContent('GET /user/:merchantId/user/:id', signedInUser, reply.content) }
}

/** Loads the record of the current merchant. Only the metadata store uses this; everything else calls `getMerchantInfo`. */
export const fetchMerchantInfo = (request: RequestClient, query: object = {}) =>
  request<Record<string, unknown>>({ method: 'GET', url: '/merchant/{merchantId}', params: { ...query } })
