import type { MomentComment, MomentLike } from '@/core/records/wechat'

/** Who has liked or commented: of a service account, who of the staff. */
export const authorOf = ({ optUser, nickName }: MomentLike) => optUser?.userName || nickName || ''

/** The comment that somebody has written with those words: what was written here has no id until it's read again. */
export const writtenAs = ({ userWxId, content }: Pick<MomentComment, 'userWxId' | 'content'>, comments: readonly MomentComment[]) =>
  comments.filter(each => each.userWxId === userWxId && each.content === content).at(-1)
