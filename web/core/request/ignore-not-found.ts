import type { Reply } from '../wire'

/**
 * Treats the error "not found" as a success. Use it when deleting something, which a colleague may already have
 * deleted: `deleteCustomerRemark(id).then(ignoreNotFound)`
 */
export const ignoreNotFound = <Content>(reply: Reply<Content>): Reply<Content> =>
  reply.code === 'NOT_FOUND' ? { ...reply, code: 'SUCCESS', success: true, message: '删除成功' } : reply
