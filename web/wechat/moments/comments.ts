import type { MomentComment, MomentLike } from '@/core/records/wechat'

/** Returns the name of the author. For a service account, the name contains the employee. */
export const authorName = ({ optUser, nickName }: MomentLike) => optUser?.userName || nickName || ''

/** Finds a comment by author and text, because new comments have no id until the moment is loaded again. */
export const findWrittenComment = (
  { userWxId, content }: Pick<MomentComment, 'userWxId' | 'content'>,
  comments: readonly MomentComment[],
) => comments.filter(each => each.userWxId === userWxId && each.content === content).at(-1)
