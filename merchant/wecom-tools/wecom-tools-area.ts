/*
 * Joins the endpoints and demo data of the WeCom tools into one area of the merchant server. The
 * demo steps run one after the other on the same salon and receive the same further arguments.
 */
import type { Area } from '../area'
import { aiRoutes } from './ai-routes'
import { contactRoutes } from './contact-routes'
import { addDemoTask, customerToAddRoutes } from './customers-to-add'
import { addDemoReminders } from './demo-reminders'
import { addDemoScripts } from './demo-scripts'
import { externalContactRoutes } from './external-contacts'
import { reminderRoutes } from './reminder-routes'
import { scriptRoutes } from './script-routes'
import { weComTag, weComTagGroup } from './tags'

export const wecomTools: Area = {
  routes: [contactRoutes, externalContactRoutes, customerToAddRoutes, aiRoutes, scriptRoutes, reminderRoutes],
  addDemoData(salon, ...given) {
    // All salons refer to the same two arrays, so changing a tag in one salon changes it in the
    // others.
    Object.assign(salon.metadata.models, { weComTag, weComTagGroup })
    addDemoTask(salon, ...given)
    addDemoScripts(salon, ...given)
    addDemoReminders(salon, ...given)
  },
}
