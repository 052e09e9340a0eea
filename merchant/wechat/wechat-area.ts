import type { Area } from '../area'
import { accountRoutes, chatConfigRoutes } from './account-routes'
import { chatRoutes } from './chat-routes'
import { friendRoutes } from './friend-routes'
import { momentRoutes } from './moment-routes'

export const wechat: Area = { routes: [chatConfigRoutes, accountRoutes, chatRoutes, friendRoutes, momentRoutes] }
