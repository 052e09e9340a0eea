import type { Area } from '../area'
import { accountRoutes, chatConfigRoutes } from './account-routes'
import { chatRoutes } from './chat-routes'
import { friendRoutes } from './friend-routes'
import { momentRoutes } from './moment-routes'

/** The shops' WeChat accounts with their chats, contacts and moments. */
export const wechat: Area = { routes: [chatConfigRoutes, accountRoutes, chatRoutes, friendRoutes, momentRoutes] }
