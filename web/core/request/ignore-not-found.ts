import type { Reply } from '../wire'

/** Treats "not found" as a success when deleting something that may be gone already: `deleteCustomerRemark(id).then(ignoreNotFound)` */
export const ignoreNotFound = <Content>(reply: Reply<Content>): Reply<Content> =>
  reply.code === 'NOT_FOUND' ? { ...reply, code: 'SUCCESS', success: true, message: '删除成功' } : reply
