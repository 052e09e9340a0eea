import type { Area } from '../area'
import { aiRoutes } from './ai-routes'

/** What employees use beside their chats in WeCom: contacts, scripts, reminders. */
export const wecomTools: Area = { routes: [aiRoutes] }
