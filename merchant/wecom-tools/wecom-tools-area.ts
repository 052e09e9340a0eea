import type { Area } from '../area'
import { aiRoutes } from './ai-routes'
import { addDemoReminders } from './demo-reminders'
import { addDemoScripts } from './demo-scripts'
import { externalContactRoutes } from './external-contacts'
import { reminderRoutes } from './reminder-routes'
import { scriptRoutes } from './script-routes'

/** What employees use beside their chats in WeCom: contacts, scripts, reminders. */
export const wecomTools: Area = {
  routes: [aiRoutes, scriptRoutes, externalContactRoutes, reminderRoutes],
  addDemoData(...given) {
    addDemoScripts(...given)
    addDemoReminders(...given)
  },
}
