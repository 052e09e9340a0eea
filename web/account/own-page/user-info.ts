import type { SignedInUser } from '@/core/records/staff'

/** The field that the user edits: the introduction ("textarea") or the tags. */
export type EditType = 'textarea' | 'tag'

const lineLength = 13

export function tagsForOneLine(labels: string[] = []) {
  let length = 0
  const shown = labels.filter(label => (length += label.length) < lineLength)
  return { shown, isCut: length >= lineLength }
}

export function formatLevelName({ levels = [], managerRole }: SignedInUser) {
  const level = managerRole ? levels.find(({ positionNo }) => positionNo === managerRole) : levels[0]
  return level?.name ?? ''
}
