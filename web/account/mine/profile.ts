import type { SignedInUser } from '@/core/records/staff'

/** What somebody changes of her profile: the lines about her, or her tags. */
export type EditType = 'textarea' | 'tag'

const room = 13

/** The tags that fit into one line; "..." stands for the others. */
export function fitLabels(labels: string[] = []) {
  let length = 0
  const shown = labels.filter(label => (length += label.length) < room)
  return { shown, isCut: length >= room }
}

/** What the position is called in which somebody works just now. */
export function formatLevelName({ levels = [], managerRole }: SignedInUser) {
  const level = managerRole ? levels.find(({ positionNo }) => positionNo === managerRole) : levels[0]
  return level?.name ?? ''
}
