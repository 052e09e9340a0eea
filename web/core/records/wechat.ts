import type { EpochMs, Id, YesNo } from '../wire'
import type { Customer } from './customer'

/** A WeChat account through which a shop talks to its customers. */
export interface ShopWechat {
  id: Id
  /** Its id at the server's gateway to WeChat; absent until it has signed in for the first time. */
  appId?: string
  wechatId?: string
  nickName?: string
  smallHeadImgUrl?: string
  /** "ONLINE", or anything else. */
  loginStatus?: string
  unReadCount?: number
  /** The region through which it signed in last. */
  loginRegionId?: string
  /** Which of its contacts the customer is, where a customer was asked for. */
  customerWechatId?: Id
  isSelection?: YesNo
}

export interface ShopWechats {
  wechatStatus?: string
  shopWechats?: ShopWechat[]
}

export interface WechatLoginQr {
  /** The address of the picture; empty when the phone has been asked directly. */
  qrData?: string
  appId?: string
  uuid?: string
  captchCode?: string
}

export interface WechatLogin {
  /** "LOGIN_ING" while the phone has not answered. */
  loginStatus?: string
  /** 2 when it has signed in. */
  status?: number
  loginInfo?: { wxid?: string }
  /** WeChat wants a computer to prove who it is. */
  checkLoginUrl?: string
}

/** What the gateway to WeChat puts into its answers when it has failed. */
export interface GatewayFailure {
  ret?: number
  Code?: number
  data?: unknown
}

/** One person in WeChat whom a service account has as a friend. */
export interface WechatContact {
  id: Id
  /** Her own name in WeChat, as a machine knows it. */
  wechatId: string
  /** The account that has her as a friend. */
  shopWechatId: Id
  shopId: Id
  nickName?: string
  /** What the account calls her; goes before her nickname. */
  remark?: string
  smallHeadImgUrl?: string
  /** The customer that she is; absent or 0 while nobody has said so. */
  customerId?: Id | null
  customer?: Customer | null
}

/** A chat as the inbox lists it, with what was said last. */
export interface WechatSession {
  id: Id
  shopId: Id
  shopWechatId: Id
  wechatId: string
  /** The contact's record. */
  customerWechatId: Id
  nickName?: string
  remark?: string
  smallHeadImgUrl?: string
  customerId?: Id | null
  customer?: Customer | null
  lastMsgContent?: string
  lastMsgType?: MessageKind
  /** "N" when it hasn't reached her. */
  lastMsgSend?: YesNo
  /** Milliseconds of a voice message. */
  lastMsgDuration?: number
  lastMsgTime?: EpochMs
  unReadCount?: number
}

/** "VOIP_MSG" is a call, and the last three are notices: of what the phone alone can show, and of money. */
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
  /** Text; the address of a picture or a voice; of a quote the `QuotedReply` as JSON text. */
  content?: string
  /** The sender's clock. */
  sendTime: EpochMs
  /** Who of the staff has written it. The customer's messages have none. */
  userId?: Id | null
  user?: MessageSender | null
  /** Anything but "Y" on a message of the staff's: it hasn't reached her. */
  isSend?: YesNo
  isRevok?: YesNo
  /** Milliseconds of a voice message. */
  msgDuration?: number
  customer?: Customer | null
  smallHeadImgUrl?: string
  shopWechatId?: Id
}

/** A message as it's sent. */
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
  /** A picture travels along as base64 text, without the head of its data address. */
  msgId?: 1
  imgBase64?: string
}

/** The content of a "QUOTE_MSG". */
export interface QuotedReply {
  content?: string
  /** Who had written what is quoted. */
  displayName?: string
  /** What is quoted, as JSON text, unless it's plain text. */
  displayContent?: string
  displayTextContent?: string
  /** WeChat's number of the quoted kind. */
  referMsgType?: string | number
}

/** Which messages of a chat: those of a session, or of a contact. */
export interface ChatQuery {
  shopId: Id
  sessionId?: Id | null
  customerWechatId?: Id
  shopWechatId?: Id | ''
}

/** Who one is talking to, as the server knows when the chat has been read. */
export interface ChatPartner {
  customerId?: Id | null
  customer?: Customer | null
  nickName?: string
  remark?: string
  shopId?: Id
  wechatId?: string
  smallHeadImgUrl?: string
}

/** Somebody who wants to be a friend of a service account. */
export interface FriendRequest {
  id: Id
  nickName?: string
  smallHeadImgUrl?: string
  /** What she writes with it. */
  content?: string
  status?: 'AGREE' | 'REFUSH' | (string & {})
}

export interface PendingFriends {
  count: number
  lastAddContact?: { id: Id; nickName?: string }
}

/** Texts that the merchant has prepared for its staff. */
export interface WechatScripts {
  groups?: { id: Id; title: string }[] | null
  lists?: WechatScript[] | null
}

export interface WechatScript {
  title: string
  content: string
}

/** What a friend has posted in WeChat for all her friends to see. */
export interface WechatMoment {
  id: Id
  userWxId: string
  userNickName?: string
  remark?: string
  smallHeadImgUrl?: string
  snsCreateTime: EpochMs
  snsContent?: {
    contentDesc?: string
    /** Anything but "" and "微信小视频" is a link or the like, which the phone alone can show. */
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

export interface MomentLike {
  userWxId: string
  nickName?: string
  /** Who of the staff it was, through a service account. */
  optUser?: { userName?: string }
}

export interface MomentComment extends MomentLike {
  commentId?: Id | ''
  content: string
  createTime: EpochMs
  /** Which comment it answers; empty or 0 for one on the moment itself. */
  replyCommentId?: Id | '' | null
  type?: number
}

export interface MomentTimeline {
  wechatUserVo?: { remark?: string; nickName?: string; smallHeadImgUrl?: string }
  /** Newest first. */
  wechatSnsList?: WechatMoment[] | null
  /** Asks for the next page; empty when there is none. */
  maxId?: string
  syncCode?: string
}
