import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, ImagePath, YesNo } from '../wire'
import { customer, type Customer } from './customer'

/** A person who has added one of the shop's service accounts in WeChat. */
export interface WechatContact {
  id: Id
  wechatId: string
  shopWechatId: Id
  shopId: Id
  nickName?: string
  /** Name that employees gave the contact. It is shown instead of `nickName`. */
  remark?: string
  smallHeadImgUrl?: string
  /** Id of the linked customer. Missing or 0 if there is none. */
  customerId?: Id | null
  customer?: Customer | null
}
export const wechatContact = shape<WechatContact>(
  { id: number, wechatId: text, shopWechatId: number, shopId: number },
  { nickName: text, remark: text, smallHeadImgUrl: text, customerId: number, customer },
)

export interface WechatSession {
  id: Id
  shopId: Id
  shopWechatId: Id
  wechatId: string
  customerWechatId: Id
  nickName?: string
  remark?: string
  smallHeadImgUrl?: string
  customerId?: Id | null
  customer?: Customer | null
  lastMsgContent?: string
  lastMsgType?: MessageKind
  lastMsgSend?: YesNo
  /** Length of the last message in milliseconds, if it is a voice message. */
  lastMsgDuration?: number
  lastMsgTime?: EpochMs
  unReadCount?: number
}
export const wechatSession = shape<WechatSession>(
  { id: number, shopId: number, shopWechatId: number, wechatId: text, customerWechatId: number },
  {
    nickName: text, remark: text, smallHeadImgUrl: text, customerId: number, customer, lastMsgContent: text, lastMsgType: text,
    lastMsgSend: text, lastMsgDuration: number, lastMsgTime: time, unReadCount: number,
  },
)

/** "VOIP_MSG" is a call. "UNKNOWN_MSG", "TRANSFER" and "RED_ENVELOPE" can only be opened on the phone. */
type MessageKind =
  | 'TEXT' | 'QUOTE_MSG' | 'IMAGE' | 'GIF' | 'VOICE' | 'VOIP_MSG' | 'UNKNOWN_MSG' | 'TRANSFER' | 'RED_ENVELOPE'
  | (string & {})

interface MessageSender {
  id?: Id
  name?: string
  avatar?: ImagePath
}

export interface ChatMessage {
  id: Id
  msgType: MessageKind
  /** The text of the message, the address of its picture or recording, or a `QuotedReply` as JSON text. */
  content?: string
  /** The time on the sender's phone. */
  sendTime: EpochMs
  /** Id of the employee who sent the message. Missing if the customer sent it. */
  userId?: Id | null
  user?: MessageSender | null
  isSend?: YesNo
  isRevok?: YesNo
  /** Length of a voice message in milliseconds. */
  msgDuration?: number
  customer?: Customer | null
  smallHeadImgUrl?: string
  shopWechatId?: Id
}
export const chatMessage = shape<ChatMessage>({ id: number, msgType: text, sendTime: time }, {
  content: text, userId: number, user: shape({}, { id: number, name: text, avatar: text }), isSend: text, isRevok: text, msgDuration: number,
  customer, smallHeadImgUrl: text, shopWechatId: number,
})

export interface ChatPost {
  optType: 'SEND'
  shopId: Id
  toWxId: string
  shopWechatId: Id | ''
  clientId: 'CRM'
  msgType: 'TEXT' | 'IMAGE'
  content: string
  sendTime: EpochMs
  isSend: 'Y'
  userId: Id
  user: MessageSender
  /** Only set for pictures. `imgBase64` contains the picture as base64 text without the prefix "data:…". */
  msgId?: 1
  imgBase64?: string
}

/** The content of a message that quotes another one (`msgType` "QUOTE_MSG"). */
export interface QuotedReply {
  content?: string
  displayName?: string
  /** The quoted message, as plain text or JSON text. */
  displayContent?: string
  displayTextContent?: string
  /** WeChat's number for the type of the quoted message. */
  referMsgType?: string | number
}

export interface ChatQuery {
  shopId: Id
  sessionId?: Id | null
  customerWechatId?: Id
  shopWechatId?: Id | ''
}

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
export interface FriendRequest {
  id: Id
  nickName?: string
  smallHeadImgUrl?: string
  content?: string
  status?: 'AGREE' | 'REFUSH' | (string & {})
}
export const friendRequest = shape<FriendRequest>({ id: number }, { nickName: text, smallHeadImgUrl: text, content: text, status: text })

export interface PendingFriends {
  count: number
  lastAddContact?: { id: Id; nickName?: string }
}
export const pendingFriends = shape<PendingFriends>({ count: number }, { lastAddContact: friendRequest })

export interface WechatScripts {
  groups?: { id: Id; title: string }[] | null
  lists?: WechatScript[] | null
}

interface WechatScript {
  title: string
  content: string
}
export const wechatScripts = shape<WechatScripts>({}, {
  groups: list(shape({ id: number, title: text }, {})), lists: list(shape({ title: text, content: text }, {})),
})

/** A post in WeChat Moments ("朋友圈"). */
export interface WechatMoment {
  id: Id
  userWxId: string
  userNickName?: string
  remark?: string
  smallHeadImgUrl?: string
  snsCreateTime: EpochMs
  snsContent?: {
    contentDesc?: string
    /** Pictures or a video. If the title is neither empty nor "微信小视频", only the phone can show the content. */
    contentObject?: { title?: string; mediaList?: { media?: MomentMedia[] | null } | null } | null
  }
  likeUserList?: MomentLike[] | null
  commentUserList?: MomentComment[] | null
}

export interface MomentMedia {
  /** "2" for a picture, "6" for a video. */
  type: string
  url?: { imgUrl?: string; videoUrl?: string; videoImgUrl?: string }
}
const momentMedia = shape<MomentMedia>({ type: text }, { url: shape({}, { imgUrl: text, videoUrl: text, videoImgUrl: text }) })

export interface MomentLike {
  userWxId: string
  nickName?: string
  /** The employee who liked or commented on the post with the service account. */
  optUser?: { userName?: string }
}
const momentLike = shape<MomentLike>({ userWxId: text }, { nickName: text, optUser: shape({}, { userName: text }) })

export interface MomentComment extends MomentLike {
  commentId?: Id | ''
  content: string
  createTime: EpochMs
  /** Id of the comment that this one replies to. Missing or 0 if it is a comment on the post. */
  replyCommentId?: Id | '' | null
  type?: number
}
const momentComment = shape<MomentComment, MomentLike>(
  { content: text, createTime: time }, { commentId: asSent, replyCommentId: asSent, type: number }, momentLike,
)
export const wechatMoment = shape<WechatMoment>({ id: number, userWxId: text, snsCreateTime: time }, {
  userNickName: text, remark: text, smallHeadImgUrl: text,
  snsContent: shape({}, {
    contentDesc: text,
    contentObject: shape({}, { title: text, mediaList: shape({}, { media: list(momentMedia) }) }),
  }),
  likeUserList: list(momentLike), commentUserList: list(momentComment),
})

export interface MomentTimeline {
  wechatUserVo?: { remark?: string; nickName?: string; smallHeadImgUrl?: string }
  wechatSnsList?: WechatMoment[] | null
  /** Value to send for the next page. Empty after the last page. */
  maxId?: string
  syncCode?: string
}
export const momentTimeline = shape<MomentTimeline>({}, {
  wechatUserVo: shape({}, { remark: text, nickName: text, smallHeadImgUrl: text }), wechatSnsList: list(wechatMoment), maxId: text,
  syncCode: text,
})
