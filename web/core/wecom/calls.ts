/** A message for the open chat. `msgtype` names the field that contains it. */
export type ChatMessage =
  | { msgtype: 'text'; text: { content: string } }
  | { msgtype: 'image'; image: { mediaid: string } }
  | { msgtype: 'news'; news: { link: string; title: string; desc?: string; imgUrl?: string } }
  | { msgtype: 'miniprogram'; miniprogram: { appid: string; title: string; imgUrl: string; page: string } }

type Call<Arguments extends object, Answer extends object = object> = (args: Arguments) => Answer
type None = Record<string, never>

/** The functions of WeCom's client that the app calls. */
export interface WecomCalls {
  /** From where the page was opened: "single_chat_tools", "group_chat_tools", "contact_profile", "normal" and others. */
  getContext: Call<None, { entry?: string }>
  getCurExternalContact: Call<None, { userId?: string }>
  getCurExternalChat: Call<None, { chatId?: string }>
  /** Adds a message to the open chat. The user may cancel it. */
  sendChatMessage: Call<ChatMessage & { enterChat: boolean }>
  /** Opens a chat. Several ids are joined with ";". */
  openEnterpriseChat: Call<{ userIds?: string; externalUserIds?: string; groupName?: string; chatId?: string }>
  /** `type` 1 is a colleague, 2 a contact. */
  openUserProfile: Call<{ type: 1 | 2; userid: string }>
  /** Opens the search for a new contact. */
  navigateToAddCustomer: Call<None>
  /** `result` is the code's text, `path` the page that a mini-program code opens. */
  scanQRCode: Call<{ desc?: string; needResult: 0 | 1 }, { result?: string; path?: string }>
}

export type WecomCallName = keyof WecomCalls

/**
 * How many seconds each call may take. The first ones answer at once, the others when the user has decided; without an answer
 * nobody knows whether a message was sent.
 */
export const timeLimits: Record<WecomCallName, number> = {
  getContext: 5,
  getCurExternalContact: 5,
  getCurExternalChat: 5,
  openEnterpriseChat: 5,
  openUserProfile: 5,
  navigateToAddCustomer: 5,
  sendChatMessage: 30,
  scanQRCode: 300,
}
