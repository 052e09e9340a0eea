import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import { customer, type Customer } from './customer'

/** A WeChat friend of a service account. */
export interface WechatContact {
  id: Id
  /** The WeChat id. */
  wechatId: string
  /** The service account. */
  shopWechatId: Id
  shopId: Id
  nickName?: string
  /** The name that the account gave the contact; shown instead of the nickname. */
  remark?: string
  smallHeadImgUrl?: string
  /** The linked customer; missing or 0 for none. */
  customerId?: Id | null
  customer?: Customer | null
}
export const wechatContact = shape<WechatContact>(
  { id: number, wechatId: text, shopWechatId: number, shopId: number },
  { nickName: text, remark: text, smallHeadImgUrl: text, customerId: number, customer },
)

/** A chat in the inbox, with its last message. */
export interface WechatSession {
  id: Id
  shopId: Id
  shopWechatId: Id
  wechatId: string
  /** Id of the contact. */
  customerWechatId: Id
  nickName?: string
  remark?: string
  smallHeadImgUrl?: string
  customerId?: Id | null
  customer?: Customer | null
  lastMsgContent?: string
  lastMsgType?: MessageKind
  /** "N" if it wasn't delivered. */
  lastMsgSend?: YesNo
  /** The length of a voice message in milliseconds. */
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

/** "VOIP_MSG" is a call; the last three are notices about payments and about messages that only the phone can show. */
export type MessageKind =
  | 'TEXT' | 'QUOTE_MSG' | 'IMAGE' | 'GIF' | 'VOICE' | 'VOIP_MSG' | 'UNKNOWN_MSG' | 'TRANSFER' | 'RED_ENVELOPE'
  | (string & {})

export interface MessageSender {
  id?: Id
  name?: string
  avatar?: string
}

export interface ChatMessage {
  id: Id
  msgType: MessageKind
  /** A text, the address of a picture or voice message, or a `QuotedReply` as JSON text. */
  content?: string
  /** By the sender's clock. */
  sendTime: EpochMs
  /** The employee who wrote it; missing for the customer's messages. */
  userId?: Id | null
  user?: MessageSender | null
  /** "Y" if the employee's message was delivered. */
  isSend?: YesNo
  isRevok?: YesNo
  /** The length of a voice message in milliseconds. */
  msgDuration?: number
  customer?: Customer | null
  smallHeadImgUrl?: string
  shopWechatId?: Id
}
export const chatMessage = shape<ChatMessage>({ id: number, msgType: text, sendTime: time }, {
  content: text, userId: number, user: shape({}, { id: number, name: text, avatar: text }), isSend: text, isRevok: text, msgDuration: number,
  customer, smallHeadImgUrl: text, shopWechatId: number,
})

/** A message to send. */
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
  /** A picture is also sent as base64 text, without the prefix of a data address. */
  msgId?: 1
  imgBase64?: string
}

/** The content of a "QUOTE_MSG". */
export interface QuotedReply {
  content?: string
  /** The author of the quoted message. */
  displayName?: string
  /** The quoted message, as JSON text unless it is plain text. */
  displayContent?: string
  displayTextContent?: string
  /** WeChat's number for the type of the quoted message. */
  referMsgType?: string | number
}

/** Selects the messages of a chat, by session or by contact. */
export interface ChatQuery {
  shopId: Id
  sessionId?: Id | null
  customerWechatId?: Id
  shopWechatId?: Id | ''
}

/** The other person in a chat. */
export interface ChatPartner {
  customerId?: Id | null
  customer?: Customer | null
  nickName?: string
  remark?: string
  shopId?: Id
  wechatId?: string
  smallHeadImgUrl?: string
}

/** A friend request to a service account. */
export interface FriendRequest {
  id: Id
  nickName?: string
  smallHeadImgUrl?: string
  /** The message of the request. */
  content?: string
  status?: 'AGREE' | 'REFUSH' | (string & {})
}
export const friendRequest = shape<FriendRequest>({ id: number }, { nickName: text, smallHeadImgUrl: text, content: text, status: text })

export interface PendingFriends {
  count: number
  lastAddContact?: { id: Id; nickName?: string }
}
export const pendingFriends = shape<PendingFriends>({ count: number }, { lastAddContact: friendRequest })

/** Texts that the merchant has prepared for chats. */
export interface WechatScripts {
  groups?: { id: Id; title: string }[] | null
  lists?: WechatScript[] | null
}

export interface WechatScript {
  title: string
  content: string
}
export const wechatScripts = shape<WechatScripts>({}, {
  groups: list(shape({ id: number, title: text }, {})), lists: list(shape({ title: text, content: text }, {})),
})

/** A post in WeChat's "朋友圈". */
export interface WechatMoment {
  id: Id
  userWxId: string
  userNickName?: string
  remark?: string
  smallHeadImgUrl?: string
  snsCreateTime: EpochMs
  snsContent?: {
    contentDesc?: string
    /** A title other than "" and "微信小视频" belongs to a link or the like, which only the phone can show. */
    contentObject?: { title?: string; mediaList?: { media?: MomentMedia[] | null } | null } | null
  }
  likeUserList?: MomentLike[] | null
  commentUserList?: MomentComment[] | null
}

export interface MomentMedia {
  /** "2" is a picture, "6" a video. */
  type: string
  url?: { imgUrl?: string; videoUrl?: string; videoImgUrl?: string }
}
const momentMedia = shape<MomentMedia>({ type: text }, { url: shape({}, { imgUrl: text, videoUrl: text, videoImgUrl: text }) })

export interface MomentLike {
  userWxId: string
  nickName?: string
  /** The employee who used the service account. */
  optUser?: { userName?: string }
}
const momentLike = shape<MomentLike>({ userWxId: text }, { nickName: text, optUser: shape({}, { userName: text }) })

export interface MomentComment extends MomentLike {
  commentId?: Id | ''
  content: string
  createTime: EpochMs
  /** The comment it answers; empty or 0 for a comment on the post itself. */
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
  /** Newest first. */
  wechatSnsList?: WechatMoment[] | null
  /** Requests the next page; empty if there is none. */
  maxId?: string
  syncCode?: string
}
export const momentTimeline = shape<MomentTimeline>({}, {
  wechatUserVo: shape({}, { remark: text, nickName: text, smallHeadImgUrl: text }), wechatSnsList: list(wechatMoment), maxId: text,
  syncCode: text,
})
