// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { defaultConfig } from '../home/default-config'
import { listAllowedTiles, type Viewer } from './offers'
import { provideTileServices } from './test-services'

// Set for all cases, so that only the theme version decides about `onlineLearning`.
window.QUORVIA_SETTINGS = { learningMiniProgramId: 'gh_1' }

/**
 * `lacks` holds the keys of the tiles in `most` that this viewer doesn't get, separated by spaces.
 */
type Case = [who: string, services: Parameters<typeof provideTileServices>[0], viewer: Partial<Viewer>, lacks: string]

const merchant = { user: { managerRole: 'MERCHANT' } } as const
const shop = { user: { managerRole: 'SHOP' } } as const
const adviser = { user: { managerRole: 'FIRST' } } as const
const beautician = { user: { managerRole: 'SECOND' } } as const

// A loaded `config` without `adviser_day`, as in `{ userId: 1 }`, costs the shop owner
// `adviserPhase`, while a missing `config` doesn't. The last case gains `onlineLearning` through
// its version and keeps the education group through `showEducation`, so only `conversationAI` is
// missing.
test.each<Case>([
  ['head office', {}, merchant, 'todoMore addReport onlineLearning'],
  ['a shop owner', {}, shop, 'onlineLearning'],
  ['an adviser', {}, adviser, 'onlineLearning memberComment shopOwnerPlan shopOwnerPhase'],
  ['a beautician', {}, beautician, 'auditLog onlineLearning memberComment adviserPhase shopOwnerPlan shopOwnerPhase'],
  ['who may not see reports', { withheld: ['openReports'] }, shop, 'addReport report onlineLearning'],
  ['whose merchant has no six phases', { cooperation: 'N' }, shop, 'onlineLearning adviserPhase shopOwnerPlan shopOwnerPhase'],
  ['who has chosen nothing yet', {}, { ...shop, config: defaultConfig() }, 'onlineLearning'],
  ['who keeps no daily table', {}, { ...shop, config: { userId: 1 } }, 'onlineLearning adviserPhase'],
  [
    'an edition without the six phases',
    { version: 'velmora' },
    shop,
    'onlineLearning beautician adviserPhase shopOwnerPlan shopOwnerPhase',
  ],
  ['the edition with courses', { version: 'hemv' }, shop, 'conversationAI'],
])('%s', (_, services, viewer, lacks) => {
  // Restores the default services first, because `most` would otherwise be built with those of the
  // previous case.
  provideTileServices()
  const keys = (groups: ReturnType<typeof listAllowedTiles>) => groups.flatMap(({ children }) => children.map(({ key }) => key))
  // A shop owner passes the role rules, so with all permissions only `onlineLearning` has to be
  // added.
  const most = new Set([...keys(listAllowedTiles(shop)), 'onlineLearning'])
  provideTileServices(services)
  const allowed = keys(listAllowedTiles({ user: {}, ...viewer }))
  expect([...most].filter(key => !allowed.includes(key)).sort()).toEqual(lacks.split(' ').sort())
})
