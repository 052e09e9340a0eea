import type { Reply } from '../wire'

/**
 * Treats "not found" as a success when something is deleted: it is gone already, deleted by a colleague or by an earlier
 * request whose response was lost. `deleteCustomerRemark(id).then(ignoreNotFound)`
 */
export const ignoreNotFound = <Content>(reply: Reply<Content>): Reply<Content> =>
  reply.code === 'NOT_FOUND' ? { ...reply, code: 'SUCCESS', success: true, message: '删除成功' } : reply
