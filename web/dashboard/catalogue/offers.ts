import { isGranted } from '@/core/metadata/permissions'
import { useModel } from '@/core/metadata/use-model'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { theme } from '@/core/services'
import { buildFunctionCatalogue, type FunctionGroup } from './functions'

/** What decides, beside her permissions, which functions are for her. */
export interface Viewer {
  user: SignedInUser
  /** Nothing while it isn't known: then nothing is switched off. */
  config?: DashboardConfig
}

/** Whether the merchant works with the six phases. */
export const cooperates = () => useModel('merchantConfig').value[0]?.educationalCooperation === 'Y'

const manages = ({ user }: Viewer) => user.managerRole === 'MERCHANT' || user.managerRole === 'SHOP'
const isInShop = ({ user }: Viewer) => user.managerRole !== 'MERCHANT'
const isBeautician = ({ user }: Viewer) => user.managerRole === 'SECOND'

const rules: Record<string, (viewer: Viewer) => boolean> = {
  todoMore: isInShop,
  addReport: isInShop,
  auditLog: viewer => !isBeautician(viewer),
  sixKpi: manages,
  memberComment: manages,
  conversationAI: () => ['qyr', 'velumira', 'velmora', 'tarquine'].includes(theme.version),
  onlineLearning: () => theme.version === 'hemv',
  adviserPhase: viewer =>
    !isBeautician(viewer) && cooperates() && (!viewer.config || !!viewer.config.dashboardVi?.adviser_day),
  shopOwnerPlan: viewer => manages(viewer) && cooperates(),
  shopOwnerPhase: viewer => manages(viewer) && cooperates(),
}

/** The functions that her role and her permissions allow her, whether or not the app has their pages yet. */
export function allowFunctions(viewer: Viewer): FunctionGroup[] {
  const teaches = theme.version === 'qyr' || !!theme.showEducation
  return buildFunctionCatalogue({ themeVersion: theme.version })
    .filter(({ key }) => key !== 'education' || teaches)
    .map(group => ({
      ...group,
      children: group.children.filter(({ key, permission }) =>
        (!permission || isGranted(permission)) && (rules[key]?.(viewer) ?? true)),
    }))
}
