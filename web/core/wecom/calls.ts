/** A message for the open WeCom chat. The field with the name in `msgtype` contains it. */
export type WecomMessage =
  | { msgtype: 'text'; text: { content: string } }
  | { msgtype: 'image'; image: { mediaid: string } }
  | { msgtype: 'news'; news: { link: string; title: string; desc?: string; imgUrl?: string } }
  | { msgtype: 'miniprogram'; miniprogram: { appid: string; title: string; imgUrl: string; page: string } }

type Call<Arguments extends object, Answer extends object = object> = (args: Arguments) => Answer
type None = Record<string, never>

export interface WecomCalls {
  /** Returns from where the page was opened, such as "single_chat_tools", "group_chat_tools" or "contact_profile". */
  getContext: Call<None, { entry?: string }>
  getCurExternalContact: Call<None, { userId?: string }>
  getCurExternalChat: Call<None, { chatId?: string }>
  /** Sends a message in the open chat, after the user has confirmed it. */
  sendChatMessage: Call<WecomMessage & { enterChat: boolean }>
  /** Opens a chat. Several ids are separated by ";". */
  openEnterpriseChat: Call<{ userIds?: string; externalUserIds?: string; groupName?: string; chatId?: string }>
  /** Opens a profile. `type` is 1 for a colleague and 2 for a contact. */
  openUserProfile: Call<{ type: 1 | 2; userid: string }>
  navigateToAddCustomer: Call<None>
  /** Scans a code. `result` is its text, and `path` is set for mini-program codes. */
  scanQRCode: Call<{ desc?: string; needResult: 0 | 1 }, { result?: string; path?: string }>
}

export type WecomCallName = keyof WecomCalls

/** Maximum duration of each call in seconds. The last two wait for the user. */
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
