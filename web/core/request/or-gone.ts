import type { Reply } from '../wire'

/**
 * For what is to be deleted: when the server no longer finds it, it has gone already. The answer to the first request was
 * lost, or a colleague was quicker: `deleteCustomerRemark(id).then(orGone)`.
 */
export const orGone = <Content>(reply: Reply<Content>): Reply<Content> =>
  reply.code === 'NOT_FOUND' ? { ...reply, code: 'SUCCESS', success: true, message: '删除成功' } : reply
