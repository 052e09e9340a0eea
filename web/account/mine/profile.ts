import type { SignedInUser } from '@/core/records/staff'

/** The part of the profile to edit: introduction or tags. */
export type EditType = 'textarea' | 'tag'

/** In characters. */
const lineLength = 13

/** Returns the tags that fit into one line, and whether others are missing. */
export function fitLabels(labels: string[] = []) {
  let length = 0
  const shown = labels.filter(label => (length += label.length) < lineLength)
  return { shown, isCut: length >= lineLength }
}

/** The name of the user's current position. */
export function formatLevelName({ levels = [], managerRole }: SignedInUser) {
  const level = managerRole ? levels.find(({ positionNo }) => positionNo === managerRole) : levels[0]
  return level?.name ?? ''
}
