import type { Area } from '../area'

/** What employees use beside their chats in WeCom: contacts, scripts, reminders. */
export const wecomTools: Area = { routes: [] }
