import type { MomentComment, MomentLike } from '@/core/records/wechat'

/** Name of the author. For a service account, this includes the employee. */
export const authorOf = ({ optUser, nickName }: MomentLike) => optUser?.userName || nickName || ''

/** Finds a comment by author and text. New comments have no id until the moment is loaded again. */
export const writtenAs = ({ userWxId, content }: Pick<MomentComment, 'userWxId' | 'content'>, comments: readonly MomentComment[]) =>
  comments.filter(each => each.userWxId === userWxId && each.content === content).at(-1)
