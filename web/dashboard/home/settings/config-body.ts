import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { usesPhasePlans } from '../../tiles/offers'
import { defaultConfig } from '../default-config'
import { listChoices } from './choices'

const modules = ['kpi', 'module', 'todo', 'push', 'event', 'userReport']

/**
 * Returns the request body that saves the settings of the user's home page. Sections that are missing in `config` get their default
 * settings.
 */
export function toConfigBody(config: DashboardConfig, user: SignedInUser) {
  const { id = 0, managerRole } = user
  const defaults = defaultConfig(managerRole)
  const { dashboardTodo: _, userId: __, ...chosen } = { ...defaults, ...config }
  const phases = { ...defaults.dashboardVi, ...config.dashboardVi }
  return {
    ...chosen,
    id,
    // Kinds that are missing in the settings are switched on, as the settings sheet displays them.
    push: {
      enable: !!chosen.push?.enable,
      ...Object.fromEntries(listChoices('push', user).map(({ key }) => [key, chosen.push?.[key] ?? true])),
    },
    dashboardVi: usesPhasePlans() ? phases : { user_month: !!phases.user_month },
    userConfigDashboards: modules.map(module => ({ module, isEnable: chosen.dashboardComponentOrder?.includes(module) ? 'Y' : 'N' })),
    optType: 'SAVE',
  }
}
