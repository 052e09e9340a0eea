import type { Area } from '../area'
import { aiRoutes } from './ai-routes'
import { addDemoScripts } from './demo-scripts'
import { externalContactRoutes } from './external-contacts'
import { scriptRoutes } from './script-routes'

/** What employees use beside their chats in WeCom: contacts, scripts, reminders. */
export const wecomTools: Area = { routes: [aiRoutes, scriptRoutes, externalContactRoutes], addDemoData: addDemoScripts }
