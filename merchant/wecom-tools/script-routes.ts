/*
 * Serves the library that employees pick messages from: groups, scripts, materials and coupon
 * activities, all read from the salon's `scriptsOf` store. Only scripts can be changed here, and a
 * saved script is announced to the user's shop.
 */
import type {
  getCouponActivities,
  getMaterial,
  getMaterials,
  getScript,
  getScriptGroups,
  getScripts,
  saveScript,
} from '@/wecom-tools/calls/scripts'
import { script } from '@/wecom-tools/records/script'
import type { Routes } from '../api'
import { found, ok, page, Refusal } from '../replies'
import { listScripts, scriptsOf } from './scripts'

export const scriptRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getScriptGroups>('GET /wecom/{merchantId}/chat_group', ({ salon, query }) => {
    // Scripts have one kind of group, whereas materials have one for each message type. A request
    // for "SPEECH" therefore ignores `msgType`.
    const kind = query.type === 'SPEECH' ? 'script' : query.msgType
    const groups = scriptsOf(salon).groups.filter(group => group.kind === kind)
    return ok(groups.map(({ no, name }) => ({ no, name })))
  })

  forStaff<typeof getScripts>('GET /wecom/{merchantId}/chat_speech', ({ salon, query }) => page(listScripts(salon, query.groupNo), query))
  forStaff<typeof getScript>('GET /wecom/{merchantId}/chat_speech/:id', ({ salon, id }) => ok(found(scriptsOf(salon).scripts.get(id))))

  forStaff<typeof saveScript>('POST /wecom/{merchantId}/chat_speech', script, ({ salon, me, body, announceChange }) => {
    const script = found(scriptsOf(salon).scripts.get(Number(body.id)))
    // Saving may change the parts of a script but not their number: a script with three parts is
    // refused if two arrive.
    if (!Array.isArray(body.ext) || body.ext.length !== script.ext.length) throw new Refusal('INVALID_PARAMS', '话术内容不完整')
    // A title or flag that is missing from the request keeps its stored value.
    const { title = script.title, isNotifyUser = script.isNotifyUser, ext } = body
    // Updates the stored row itself, so nothing has to be written back. Other fields of the
    // request, such as a group number, are not copied.
    Object.assign(script, { title, isNotifyUser, ext })
    announceChange('SCRIPT', me.shopId)
    return ok(null, { message: '保存成功' })
  })

  // The message type has to match exactly, while a missing or empty group number selects the
  // materials of all groups.
  forStaff<typeof getMaterials>('GET /wecom/{merchantId}/chat_material', ({ salon, query }) =>
    page(
      scriptsOf(salon).materials.where(
        ({ msgType, groupNo }) => msgType === query.msgTypeList && (!query.groupNo || groupNo === query.groupNo),
      ),
      query,
    ),
  )
  forStaff<typeof getMaterial>('GET /wecom/{merchantId}/chat_material/:id', ({ salon, id }) =>
    ok(found(scriptsOf(salon).materials.get(id))),
  )

  // Returns the activities whatever their status or dates, and without pages.
  forStaff<typeof getCouponActivities>('GET /mall/{merchantId}/coupon_activity', ({ salon }) =>
    ok([...scriptsOf(salon).couponActivities.values()]),
  )
}
