/*
 * Decides which tiles of the catalogue a user is offered. A tile has to pass its permission, if it
 * names one, and the rule under its key, if there is one. The rules look at the user's role, the
 * theme version, the settings and the merchant's configuration. No result is stored here, so a
 * list holds only for the services and the viewer at the time of the call.
 */
import { isGranted } from '@/core/metadata/permissions'
import { isHeadOffice, leadsShops, overseesStaff } from '@/core/metadata/roles'
import { useModel } from '@/core/metadata/use-model'
import type { SignedInUser } from '@/core/records/staff'
import type { DashboardConfig } from '@/core/records/user-config'
import { theme } from '@/core/services'
import { setting } from '@/core/settings'
import { buildFunctionCatalogue, type FunctionGroup } from './functions'

/** What determines, in addition to permissions, which tiles a user sees. */
export interface Viewer {
  user: SignedInUser
  /** Settings of the user's home page. Until they have loaded, no tile counts as switched off. */
  config?: DashboardConfig
}

/**
 * Also `false` while there is no merchant configuration, so the phase tiles that depend on it stay
 * hidden.
 */
export const usesPhasePlans = () => useModel('merchantConfig').value[0]?.educationalCooperation === 'Y'

const worksInShop = ({ user }: Viewer) => !isHeadOffice(user.managerRole)
const leads = ({ user }: Viewer) => leadsShops(user.managerRole)
const oversees = ({ user }: Viewer) => overseesStaff(user.managerRole)

/** Conditions that apply in addition to the permission, by the tile's key. */
const rules: Record<string, (viewer: Viewer) => boolean> = {
  todoMore: worksInShop,
  addReport: worksInShop,
  auditLog: oversees,
  memberComment: leads,
  conversationAI: () => ['qyr', 'velumira', 'velmora', 'tarquine'].includes(theme.version),
  // The id is required because `openTile` passes it on to open the mini program.
  onlineLearning: () => theme.version === 'hemv' && !!setting('learningMiniProgramId'),
  adviserPhase: viewer => oversees(viewer) && usesPhasePlans() && (!viewer.config || !!viewer.config.dashboardVi?.adviser_day),
  shopOwnerPlan: viewer => leads(viewer) && usesPhasePlans(),
  shopOwnerPhase: viewer => leads(viewer) && usesPhasePlans(),
}

/**
 * Groups whose tiles are all filtered out are dropped too, so no title is left without tiles.
 */
export function listAllowedTiles(viewer: Viewer): FunctionGroup[] {
  const hasEducation = theme.version === 'qyr' || !!theme.showEducation
  return buildFunctionCatalogue()
    .filter(({ key }) => key !== 'education' || hasEducation)
    .map(group => ({
      ...group,
      children: group.children.filter(({ key, permission }) => (!permission || isGranted(permission)) && (rules[key]?.(viewer) ?? true)),
    }))
    .filter(({ children }) => children.length)
}
