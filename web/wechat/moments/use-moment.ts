import { computed, onBeforeUnmount, ref } from 'vue'
import { commentWechatMoment, getWechatMomentDetail, likeWechatMoment } from '../calls/wechat'
import { getNow } from '@/core/format/clock'
import { failureText } from '@/core/format/failure-text'
import type { MomentComment, WechatMoment } from '@/core/records/wechat'
import { useAnswer } from '@/core/router/pages'
import { message, metadata } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { whileLoading, whileSaving } from '@/kit/requests/while-loading'
import type { MomentsEntry } from '../pages'
import { findWrittenComment } from './comments'

const goneCodes = ['WECHAT_SNS_IS_DELETED', 'WECHAT_SNS_NOT_EXIST']
/**
 * Returns a reply's code, or "UNCONFIRMED" if a successful reply has a `content` field: WeChat then hasn't confirmed the like or
 * comment yet.
 */
const readCode = (reply: Reply) => (reply.code === 'SUCCESS' && 'content' in reply ? 'UNCONFIRMED' : reply.code)
/** Codes after which a comment counts as deleted, even if WeChat hasn't confirmed the deletion yet. */
const deletedCodes = ['SUCCESS', 'UNCONFIRMED', 'WECHAT_SNS_COMMENT_DELETED']
/** Error messages for a like that a colleague has already added or removed with the same service account. */
const alreadyDoneTexts = { WECHAT_SNS_LIKE_ED: '您已点赞过此动态', WECHAT_SNS_UN_LIKE_ED: '未找到您的点赞记录' }
/** Milliseconds until the page closes after an error. */
const closesAfter = 2000

/**
 * Loads a moment. The user can like it and comment on it in the name of a service account. If the moment was deleted, shows an error and
 * closes the page.
 */
export function useMoment({ id = 0, appId = '', userWechatId = '', wechatName = '' }: MomentsEntry & { id?: Id }) {
  /**
   * Reason why the moment can't be shown, if retrying wouldn't help. "newDevice": WeChat shows no moments in the first three days after the
   * service account has signed in on a new device.
   */
  const obstacle = ref<'' | 'newDevice' | 'gone'>('')
  const close = useAnswer<'wechatMoments'>()
  let timer: ReturnType<typeof setTimeout> | undefined
  onBeforeUnmount(() => clearTimeout(timer))

  function closeAfterFailure(reply: Reply<unknown>) {
    message.error(failureText(reply))
    clearTimeout(timer)
    timer = setTimeout(() => void close({ isGone: true }), closesAfter)
  }

  const { answer, failure, loading, load, loadUnlessRunning } = useLatest(async () => {
    const reply = await getWechatMomentDetail({ id, appId })
    const { code, content } = reply
    obstacle.value = code === 'WECHAT_SNS_DAY_NOT_SEARCH' ? 'newDevice' : goneCodes.includes(code) ? 'gone' : ''
    if (goneCodes.includes(code) || code === 'SHOP_WECHAT_IS_OFFLINE') closeAfterFailure(reply)
    if (code !== 'SUCCESS' || !content) throw reply
    return ref<WechatMoment>(content)
  })
  const moment = computed(() => answer.value?.value)
  async function reloadMoment() {
    await loadUnlessRunning()
    if (moment.value && failure.value) message.error(failure.value)
  }

  const isMine = ({ userWxId }: { userWxId: string }) => !!userWechatId && userWxId?.trim() === userWechatId.trim()
  const hasLiked = computed(() => !!moment.value?.likeUserList?.some(isMine))
  /** The author of new likes and comments: the service account with the employee's name. */
  const me = () => ({ userWxId: userWechatId, optUser: { userName: `${wechatName}(${metadata.getMuser().name ?? ''})` } })

  let isBusy = false
  /**
   * Sends a request and returns the response's code, or "UNCONFIRMED" if WeChat hasn't confirmed the change yet. The caller shows the
   * errors for these codes, except for a deleted moment.
   */
  async function sendRequest(ask: () => Promise<Reply>) {
    if (isBusy) return undefined
    isBusy = true
    try {
      const reply = await whileSaving(ask(), '加载中,请稍等…')
      if (!reply.code) throw reply
      if (goneCodes.includes(reply.code)) closeAfterFailure(reply)
      return readCode(reply)
    } catch (reason) {
      message.error(failureText(reason, '操作失败'))
      // Loads the moment again, because the change may have been made although no response arrived.
      void loadUnlessRunning()
    } finally {
      isBusy = false
    }
  }
  /** Shows nothing for a deleted moment, because `sendRequest` has already shown a message. */
  function showError(code: string | undefined, known: Record<string, string> = {}) {
    if (code && !goneCodes.includes(code)) message.error(known[code] ?? '当前网络异常')
  }

  /**
   * Shows the result of a request in the moment, which may have been loaded again since the request. Does nothing if the user has left the
   * page.
   */
  const changeMoment = (change: (shown: NonNullable<typeof moment.value>) => void) => moment.value && change(moment.value)

  /** Likes the moment, or removes the like. If a colleague has already done the same, loads the moment again. */
  async function toggleLike() {
    const { userWxId } = moment.value!
    const optType = hasLiked.value ? 'UN_LIKE' : 'LIKE'
    const code = await sendRequest(() => likeWechatMoment({ appId, wechatSnsId: id, optType, userWxId }))
    if (code !== 'SUCCESS') {
      showError(code, alreadyDoneTexts)
      return code && code in alreadyDoneTexts ? reloadMoment() : undefined
    }
    changeMoment(shown => {
      const likes = shown.likeUserList ?? []
      shown.likeUserList = optType === 'LIKE' ? [...likes, me()] : likes.filter(each => !isMine(each))
    })
  }

  const requestCommentDeletion = (commentId: Id) =>
    commentWechatMoment({
      appId,
      wechatSnsId: id,
      optType: 'DELETE_COMMENT',
      userWxId: userWechatId,
      commentId,
      content: '',
      replyComment: { commentId: '', nickName: '', optType: 1, userName: '' },
    })

  async function addComment(content: string, replied?: MomentComment) {
    const { userWxId, userNickName = '' } = moment.value!
    const commentId = replied ? (replied.commentId ?? '') : null
    const replyComment = { commentId, nickName: userNickName, optType: 1 as const, userName: '' as const }
    const code = await sendRequest(() =>
      commentWechatMoment({ appId, wechatSnsId: id, optType: 'COMMENT', userWxId, commentId: null, content, replyComment }),
    )
    if (code !== 'SUCCESS') return (showError(code), false)
    const written = { ...me(), content, createTime: getNow(), commentId: '' as const, replyCommentId: commentId, type: 2 }
    changeMoment(shown => (shown.commentUserList = [...(shown.commentUserList ?? []), written]))
    return true
  }

  /** Deletes a comment without asking for confirmation. For a comment without an id, loads the moment first to find the id. */
  async function deleteComment(comment: MomentComment) {
    if (!comment.commentId) await whileLoading(load(), '加载中,请稍等…')
    const comments = moment.value?.commentUserList ?? []
    const known = comment.commentId ? comment : findWrittenComment(comment, comments)
    if (!known?.commentId) return message.error(failure.value || '该评论还未同步，请稍后再删除')
    const { commentId } = known
    const code = await sendRequest(() => requestCommentDeletion(commentId))
    if (code === 'WECHAT_SNS_COMMENT_DELETED') message.error('该评论已被删除或不存在。')
    else if (!deletedCodes.includes(code ?? '')) return showError(code)
    changeMoment(shown => (shown.commentUserList = shown.commentUserList?.filter(each => each.commentId !== commentId)))
  }

  void load()
  return { moment, failure, loading, obstacle, hasLiked, isMine, load, reloadMoment, toggleLike, addComment, deleteComment }
}
