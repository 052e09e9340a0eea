import type { commentWechatMoment, getWechatMomentDetail, getWechatMoments, likeWechatMoment } from '@/wechat/calls/wechat'
import type { Reply } from '@/core/wire'
import { momentCommentChange, momentLikeChange } from '@/core/records/wechat'
import { type Routes, type StaffCall, withPermission } from '../api'
import { found, ok, Refusal } from '../replies'
import { canReadChat, findAccount } from './access'
import { refuseUnreadableChat } from './chat-routes'
import { wechatOf } from './wechat'

/** Time until the app gets the event about new moments, in milliseconds. */
const syncDelay = 1500

/** Returns a successful reply without the field `content`, as the app expects it for likes and comments. */
const okWithoutContent = () => {
  const { content: _, ...reply } = ok()
  return reply as Reply
}

export const momentRoutes: Routes = withPermission('chatOnWechat', ({ forStaff }, { sockets }) => {
  /**
   * Returns a WeChat account that can see moments. Refuses the request if the account is offline, or was signed in on a new phone and so
   * can't see moments yet.
   */
  function findAccountWithMoments({ salon, me }: Pick<StaffCall, 'salon' | 'me'>, appId: unknown) {
    const account = findAccount(salon, me, appId)
    if (account.loginStatus !== 'ONLINE') throw new Refusal('SHOP_WECHAT_IS_OFFLINE', '客服号已离线，请重新登录后再试')
    if (wechatOf(salon).newDevices.has(account.id)) throw new Refusal('WECHAT_SNS_DAY_NOT_SEARCH', '新设备登录3天内，暂不可用朋友圈功能')
    return account
  }

  function findMoment(call: StaffCall<unknown>, id: unknown) {
    const { friends, moments } = wechatOf(call.salon)
    const moment = moments.get(Number(id))
    if (!moment) throw new Refusal('WECHAT_SNS_NOT_EXIST', '该朋友圈不存在')
    const authors = friends.where(({ wechatId }) => wechatId === moment.userWxId)
    if (!authors.some(friend => canReadChat(call.salon, call.me, friend))) throw new Refusal('AUTHORITY_FAIL', '您没有权限查看该朋友圈')
    return moment
  }

  forStaff<typeof getWechatMoments>('GET /wechat/{merchantId}/wechat_sns', call => {
    const { salon, me, query } = call
    const { id } = findAccountWithMoments(call, query.appId)
    const { friends, moments } = wechatOf(salon)
    const friend = found(friends.where(({ wechatId, shopWechatId }) => wechatId === query.userWxId && shopWechatId === id)[0])
    refuseUnreadableChat(call, friend)
    const all = moments.where(({ userWxId }) => userWxId === friend.wechatId)
    const start = query.maxId ? all.findIndex(moment => moment.id === Number(query.maxId)) + 1 : 0
    const list = all.slice(start, start + 10)
    const { remark, nickName, smallHeadImgUrl } = friend
    setTimeout(
      () => sockets.pushEvent({ merchantId: salon.id, userId: me.id }, { status: 'SUCCESS', title: '朋友圈已更新' }),
      syncDelay,
    ).unref()
    return ok({
      wechatUserVo: { remark, nickName, smallHeadImgUrl },
      wechatSnsList: list,
      maxId: start + 10 < all.length ? String(list.at(-1)!.id) : '',
    })
  })

  forStaff<typeof getWechatMomentDetail>('GET /wechat/{merchantId}/wechat_sns/:id', call => {
    findAccountWithMoments(call, call.query.appId)
    return ok(findMoment(call, call.id))
  })

  forStaff<typeof likeWechatMoment>('POST /wechat/{merchantId}/wechat_sns/likeSns', momentLikeChange, call => {
    const { me, body } = call
    const { shopId, wechatId = '', nickName } = findAccountWithMoments(call, body.appId)
    const moment = findMoment(call, body.wechatSnsId)
    const likes = moment.likeUserList ?? []
    const hasLiked = likes.some(({ userWxId }) => userWxId === wechatId)
    if (body.optType === 'UN_LIKE') {
      if (!hasLiked) throw new Refusal('WECHAT_SNS_UN_LIKE_ED', '未找到您的点赞记录')
      moment.likeUserList = likes.filter(({ userWxId }) => userWxId !== wechatId)
    } else {
      if (hasLiked) throw new Refusal('WECHAT_SNS_LIKE_ED', '您已点赞过此动态')
      moment.likeUserList = [...likes, { userWxId: wechatId, nickName, optUser: { userName: `${nickName}(${me.name})` } }]
    }
    call.announceChange('MOMENT', shopId)
    return okWithoutContent()
  })

  forStaff<typeof commentWechatMoment>('POST /wechat/{merchantId}/wechat_sns/commentSns', momentCommentChange, call => {
    const { me, body } = call
    const { shopId, wechatId = '', nickName } = findAccountWithMoments(call, body.appId)
    const moment = findMoment(call, body.wechatSnsId)
    const comments = moment.commentUserList ?? []
    if (body.optType === 'DELETE_COMMENT') {
      const comment = comments.find(({ commentId, userWxId }) => commentId === Number(body.commentId) && userWxId === wechatId)
      if (!comment) throw new Refusal('WECHAT_SNS_COMMENT_DELETED', '该评论已被删除或不存在。')
      moment.commentUserList = comments.filter(each => each !== comment)
      call.announceChange('MOMENT', shopId)
      return okWithoutContent()
    }
    const { content } = body
    if (!content) throw new Refusal('INVALID_PARAMS', '评论内容为空')
    const replyCommentId = Number(body.replyComment?.commentId) || 0
    const commentId = Math.max(0, ...comments.map(each => Number(each.commentId))) + 1
    moment.commentUserList = [
      ...comments,
      {
        userWxId: wechatId,
        nickName,
        optUser: { userName: `${nickName}(${me.name})` },
        content,
        createTime: Date.now(),
        type: 2,
        commentId,
        replyCommentId,
      },
    ]
    call.announceChange('MOMENT', shopId)
    return okWithoutContent()
  })
})
