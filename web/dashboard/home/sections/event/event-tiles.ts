import type { IconName } from '@/kit/icon/icon-names'
import { eventTypes } from '@/salon/follow-up-kinds/event-types'

export interface EventTile {
  key: string
  label: string
  count: number
  icon: IconName
  redDot: boolean
  module: string
}

/**
 * Returns the home page's tiles for customer events; those with new events get a red dot. `counts` contains the server's numbers of
 * unfinished and of new events.
 */
export const buildTiles = (counts: Record<string, number | undefined>): EventTile[] =>
  eventTypes.map(({ key, label, icon, module, counts: name }) => {
    const count = counts[`${name}Count`] ?? 0
    // The server doesn't count new events about expiring grades, so all of them get a red dot.
    return { key, label, icon, module, count, redDot: !!(name === 'gradeRemind' ? count : counts[`${name}NewCount`]) }
  })
