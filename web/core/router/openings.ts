import type { PushDetails, PushPayload } from '../records/push'
import type { SignedInUser } from '../records/staff'
import type { Id } from '../wire'
import type { Opening } from './pages'

export interface Push {
  payload: PushPayload
  ext: PushDetails
  user: SignedInUser
}

/** Returns the page that a push notification opens, or `undefined` if its details are missing. */
export type PushOpening = (push: Push) => Opening | undefined

/** The pages of an area that tiles and push notifications open. They are declared in the area's `pages.ts`. */
export interface AreaOpenings {
  /** The pages that tiles on the home page and workbench open, by the key of the tile. */
  tiles?: Record<string, (user: SignedInUser, shopId?: Id) => Opening>
  /** The pages that push notifications open, by the type of the notification. */
  pushes?: Record<string, PushOpening>
  /**
   * The pages that push notifications of a module open, by the name of the module. If the function returns nothing, the type of the
   * notification decides.
   */
  pushModules?: Record<string, PushOpening>
}

let areas: readonly AreaOpenings[] = []
export const provideOpenings = (openings: readonly AreaOpenings[]) => void (areas = openings)

const findDeclared = <Entry>(declaredBy: (area: AreaOpenings) => Record<string, Entry> | undefined, key: string) =>
  areas.map(declaredBy).find(entries => entries && Object.hasOwn(entries, key))?.[key]

export const tileOpening = (key: string, user: SignedInUser, shopId?: Id) => findDeclared(area => area.tiles, key)?.(user, shopId)

export function pushOpening(payload: PushPayload, user: SignedInUser) {
  const { module = '', ext = {} } = payload
  const push = { payload, ext, user }
  return findDeclared(area => area.pushModules, module)?.(push) ?? findDeclared(area => area.pushes, ext.type ?? '')?.(push)
}
