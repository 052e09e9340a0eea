import type { EmployeeChange } from '../records/staff'
import { dashboardConfig, type DashboardConfig, type SavedDashboardConfig } from '../records/user-config'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import { metadata, request } from '../services'
import type { Id } from '../wire'
import { fetchStaffUser } from './signed-in'

/** Loads an employee's staff record. Resolves with `false` if the server refuses the request. */
export const getStaffUser = (user: { merchantId?: Id; id?: Id }) => fetchStaffUser(request, user)
export async function loadOwnRecord() {
  const reply = await getStaffUser({ ...metadata.getMuser(), merchantId: metadata.getMerchantId() })
  if (!reply || !reply.content) throw { message: '员工信息加载失败，请重试' }
  return reply.content
}
export const updateStaffUser = write<EmployeeChange, null>('PATCH /user/{merchantId}/user/:id', { changes: 'staff' })

/** Loads the user's own settings: the sections of the home page, and the push notifications to receive. */
export const getUserConfig = read<void, DashboardConfig[]>('GET /user/{merchantId}/user_config', {
  returns: list(dashboardConfig),
  not_managerRole: true,
})
export const saveUserConfig = write<SavedDashboardConfig, null>('POST /user/{merchantId}/user_config/:id', {
  changes: 'userConfig',
})
