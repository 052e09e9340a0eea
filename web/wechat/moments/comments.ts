import type { MomentComment, MomentLike } from '@/core/records/wechat'

/** Returns the name of the author. If an employee wrote with the service account, the result contains the employee's name. */
export const authorName = ({ optUser, nickName }: MomentLike) => optUser?.userName || nickName || ''

/** Finds the latest comment with the same author and text, because new comments have no id until the moment is loaded again. */
export const findWrittenComment = (
  { userWxId, content }: Pick<MomentComment, 'userWxId' | 'content'>,
  comments: readonly MomentComment[],
) => comments.filter(each => each.userWxId === userWxId && each.content === content).at(-1)
