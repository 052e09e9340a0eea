import type { getSetTargets, saveSetTargets } from '@/core/calls/kpi'
import { setTargets, type SetTarget } from '@/core/records/kpi'
import type { Id } from '@/core/wire'
import { type Routes, withPermission } from '../api'
import { notifyStaff } from '../notifications/notify-staff'
import { ok, Refusal } from '../replies'
import { refuseUnless, seesShop } from '../sign-in/roles'
import { findTargetedEmployees, parseScope } from './employees'
import { kpiCodes } from './measure'
import { findTarget, storeTarget } from './set-targets'

export const setTargetRoutes: Routes = withPermission('openTargets', ({ forStaff }, backend) => {
  forStaff<typeof getSetTargets>('GET /user/{merchantId}/user_kpi_config', ({ salon, me, role, query }) => {
    refuseUnless(me, 'setTargets')
    const scope = parseScope(me, query)
    const { shopId, year, month } = scope
    return ok(
      findTargetedEmployees(salon, me, role, scope).flatMap(({ staff, positionNo }): SetTarget[] => {
        const { id: userId, name: userName, no: userNo, levels } = staff
        const departmentNo = levels.find(level => level.positionNo === positionNo)?.departmentNo
        const entry = { shopId, year, month, userId, userName, userNo, positionNo, departmentNo }
        const targets = kpiCodes.flatMap(kpiType => findTarget(salon, { year, month, userId, positionNo, kpiType }) ?? [])
        return [entry, ...targets.map(({ id, kpiType, kpi }) => ({ ...entry, id, kpiType, kpi: String(kpi) }))]
      }),
    )
  })

  forStaff<typeof saveSetTargets>('POST /user/{merchantId}/user_kpi_config', setTargets, ({ salon, me, body, announceChange }) => {
    refuseUnless(me, 'setTargets')
    if (!Array.isArray(body)) throw new Refusal('INVALID_PARAMS', '请填写目标')
    const targets = (body as Partial<SetTarget>[]).map(({ userId, positionNo, kpiType, ...each }) => {
      const [year, month, kpi] = [Number(each.year), Number(each.month), Number(each.kpi)]
      const staff = salon.staff.get(Number(userId))
      if (!staff || !seesShop(me, staff.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有权限设置该员工的目标')
      if (!staff.levels.some(level => level.positionNo === positionNo)) {
        throw new Refusal('INVALID_PARAMS', `${staff.name}没有该岗位，请刷新后重试`)
      }
      if (!positionNo || !kpiType || !kpiCodes.includes(kpiType) || !(year > 2000 && month >= 1 && month <= 12)) {
        throw new Refusal('INVALID_PARAMS', '目标信息不完整，请刷新后重试')
      }
      if (new Date(year, month).getTime() <= Date.now()) throw new Refusal('INVALID_PARAMS', '不能修改已过去的月份')
      if (!Number.isInteger(kpi) || kpi <= 0) throw new Refusal('INVALID_PARAMS', `${staff.name}的目标必须是大于0的正整数`)
      return { shopId: staff.shopId, target: { year, month, userId: staff.id, positionNo, kpiType, kpi } }
    })

    const changed = targets.filter(({ target }) => storeTarget(salon, target))
    if (changed.length) announceChange('TARGET', new Set(changed.map(({ shopId }) => shopId)))
    // Sends each employee one notification per month, even if several targets were changed.
    const notices = new Map<string, { userId: Id; year: number; month: number }>()
    for (const {
      target: { userId, year, month },
    } of changed)
      notices.set([userId, year, month].join(), { userId, year, month })
    for (const { userId, year, month } of notices.values()) {
      notifyStaff(backend, salon, userId, {
        title: '目标',
        text: `${me.name}为您设置了${month}月的目标`,
        module: 'KPI',
        ext: { type: 'KPI_SET', year, month },
      })
    }
    return ok(null, { message: '保存成功' })
  })
})
