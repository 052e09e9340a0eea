import { asSent, code, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { idOrEmpty, oneOf } from '../request/body'
import type { Id } from '../wire'
import { customer, type Customer } from './customer'
import { base64Picture } from './picture'

/** A person who has added one of the shop's service accounts in WeChat. */
export interface WechatContact extends RecordOf<typeof wechatContact> {}
export const wechatContact = shape({
  id,
  wechatId: text,
  shopWechatId: id,
  shopId: id,
  nickName: optional(text),
  /** Name that employees gave the contact. It is shown instead of `nickName`. */
  remark: optional(text),
  smallHeadImgUrl: optional(text),
  /** Id of the linked customer. Missing or 0 if there is none. */
  customerId: nullable(id),
  customer: nullable<Customer>(customer),
})

export interface WechatSession extends RecordOf<typeof wechatSession> {}
export const wechatSession = shape({
  id,
  shopId: id,
  shopWechatId: id,
  wechatId: text,
  customerWechatId: id,
  nickName: optional(text),
  remark: optional(text),
  smallHeadImgUrl: optional(text),
  customerId: nullable(id),
  customer: nullable<Customer>(customer),
  lastMsgContent: optional(text),
  lastMsgType: optional(code<MessageKind>),
  lastMsgSend: optional(yesNo),
  /** Length of the last message in milliseconds, if it is a voice message. */
  lastMsgDuration: optional(number),
  lastMsgTime: optional(time),
  unReadCount: optional(number),
})

/** "VOIP_MSG" is a call. "UNKNOWN_MSG", "TRANSFER" and "RED_ENVELOPE" can only be opened on the phone. */
type MessageKind =
  'TEXT' | 'QUOTE_MSG' | 'IMAGE' | 'GIF' | 'VOICE' | 'VOIP_MSG' | 'UNKNOWN_MSG' | 'TRANSFER' | 'RED_ENVELOPE' | (string & {})

const messageSender = shape({ id: optional(id), name: optional(text), avatar: optional(text) })

export interface ChatMessage extends RecordOf<typeof chatMessage> {}
export const chatMessage = shape({
  id,
  msgType: code<MessageKind>,
  /** The text of the message, the address of its picture or recording, or a `QuotedReply` as JSON text. */
  content: optional(text),
  /** When the message was sent. For an employee's message, this can be the time on the phone, which may differ from the server's time. */
  sendTime: needed(time),
  /** Id of the employee who sent the message. Missing if the customer sent it. */
  userId: nullable(id),
  user: nullable(messageSender),
  isSend: optional(yesNo),
  isRevok: optional(yesNo),
  /** Length of a voice message in milliseconds. */
  msgDuration: optional(number),
  customer: nullable<Customer>(customer),
  smallHeadImgUrl: optional(text),
  shopWechatId: optional(id),
})

export interface ChatPost extends RecordOf<typeof chatPost> {}
export const chatPost = shape({
  optType: oneOf('SEND'),
  shopId: id,
  toWxId: text,
  shopWechatId: idOrEmpty,
  clientId: oneOf('CRM'),
  msgType: oneOf('TEXT', 'IMAGE'),
  content: text,
  sendTime: needed(time),
  isSend: oneOf('Y'),
  userId: id,
  user: messageSender,
  /** This field and the next are only set for pictures. `imgBase64` is the picture as base64 text without the prefix "data:…". */
  msgId: optional(number),
  imgBase64: optional(base64Picture),
})

/** The content of a message that quotes another message (`msgType` "QUOTE_MSG"). */
export interface QuotedReply {
  content?: string
  displayName?: string
  /** The quoted message, as plain text or JSON text. */
  displayContent?: string
  displayTextContent?: string
  /** WeChat's number for the type of the quoted message. */
  referMsgType?: string | number
}

export interface ChatQuery extends RecordOf<typeof chatQuery> {}
const chatQuery = shape({ shopId: id, sessionId: nullable(id), customerWechatId: optional(id), shopWechatId: optional(idOrEmpty) })

/** Marks the messages of a chat as read. If `id` is set, only marks those up to the message with this id. */
export const readChat = shape({ ...chatQuery.fields, optType: oneOf('READ'), id: optional(idOrEmpty) })
export const messageToResend = shape({ id, shopWechatId: idOrEmpty })
export const messageToRevoke = shape({ id })

/** Links a WeChat contact to a customer, and removes earlier links of both. With "UNBIND", only removes the link between them. */
export const contactLink = shape({
  wechatId: text,
  customerId: id,
  /** Id of the customer whose link to the contact the user wants to replace; 0 if the contact wasn't linked. */
  replacedCustomerId: optional(id),
  shopId: id,
  shopWechatId: idOrEmpty,
  bindStatus: optional(oneOf('UNBIND')),
})
export const friendDecision = shape({
  id,
  status: oneOf('AGREE', 'REFUSH'),
  content: optional(text),
  shopWechatId: idOrEmpty,
})

export const momentLikeChange = shape({ appId: text, wechatSnsId: id, optType: oneOf('LIKE', 'UN_LIKE'), userWxId: text })
export const momentCommentChange = shape({
  appId: text,
  wechatSnsId: id,
  optType: oneOf('COMMENT', 'DELETE_COMMENT'),
  /** WeChat id of the post's author or, to delete a comment, of the comment's author. */
  userWxId: text,
  commentId: nullable(idOrEmpty),
  content: text,
  replyComment: shape({ commentId: nullable(idOrEmpty), nickName: text, optType: oneOf(1), userName: oneOf('') }),
})

export interface ChatPartner {
  customerId?: Id | null
  customer?: Customer | null
  nickName?: string
  remark?: string
  shopId?: Id
  wechatId?: string
  smallHeadImgUrl?: string
}

/** A person's request to add one of the shop's service accounts in WeChat. */
export interface FriendRequest extends RecordOf<typeof friendRequest> {}
export const friendRequest = shape({
  id,
  nickName: optional(text),
  smallHeadImgUrl: optional(text),
  content: optional(text),
  status: optional(code<'AGREE' | 'REFUSH' | (string & {})>),
})

export interface PendingFriends extends RecordOf<typeof pendingFriends> {}
export const pendingFriends = shape({ count: optional(number), lastAddContact: optional<FriendRequest>(friendRequest) })

export interface WechatScripts extends RecordOf<typeof wechatScripts> {}
export const wechatScripts = shape({
  groups: nullable(list(shape({ id, title: text }))),
  lists: nullable(list(shape({ title: text, content: text }))),
})

export interface MomentMedia extends RecordOf<typeof momentMedia> {}
const momentMedia = shape({
  /** "2" for a picture, "6" for a video. */
  type: text,
  url: optional(shape({ imgUrl: optional(text), videoUrl: optional(text), videoImgUrl: optional(text) })),
})

export interface MomentLike extends RecordOf<typeof momentLike> {}
const momentLike = shape({
  userWxId: text,
  nickName: optional(text),
  /** The employee who liked or commented on the post with the service account. */
  optUser: optional(shape({ userName: optional(text) })),
})

export interface MomentComment extends RecordOf<typeof momentComment> {}
const momentComment = shape({
  ...momentLike.fields,
  commentId: optional(asSent<Id | ''>),
  content: text,
  createTime: optional(time),
  /** Id of the comment that this comment replies to. Missing or 0 if it is a comment on the post. */
  replyCommentId: nullable(asSent<Id | ''>),
  type: optional(number),
})

/** A post in WeChat Moments ("朋友圈"). */
export interface WechatMoment extends RecordOf<typeof wechatMoment> {}
export const wechatMoment = shape({
  id,
  userWxId: text,
  userNickName: optional(text),
  remark: optional(text),
  smallHeadImgUrl: optional(text),
  snsCreateTime: optional(time),
  snsContent: optional(
    shape({
      contentDesc: optional(text),
      /** Pictures or a video. If there is a title other than "微信小视频", the content is of another kind and can only be opened in WeChat. */
      contentObject: nullable(
        shape({
          title: optional(text),
          mediaList: nullable(shape({ media: nullable(list<MomentMedia>(momentMedia)) })),
        }),
      ),
    }),
  ),
  likeUserList: nullable(list<MomentLike>(momentLike)),
  commentUserList: nullable(list<MomentComment>(momentComment)),
})

export interface MomentTimeline extends RecordOf<typeof momentTimeline> {}
export const momentTimeline = shape({
  wechatUserVo: optional(shape({ remark: optional(text), nickName: optional(text), smallHeadImgUrl: optional(text) })),
  wechatSnsList: nullable(list<WechatMoment>(wechatMoment)),
  /** Value to send for the next page. Empty after the last page. */
  maxId: optional(text),
  syncCode: optional(text),
})
