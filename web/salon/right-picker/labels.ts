import type { BookableRight, BookingChoice } from '../booking/rights'

export const rightIcons: Partial<Record<BookableRight['type'], string>> = {
  TRIAL: 'qyr-weworktiyan2',
  BONUS: 'qyr-weworkzengsong2',
}

/** The services chosen of a benefit, or those that it starts with. */
export function labelOf({ id, items, isMixed }: BookableRight, { rights }: BookingChoice) {
  const chosen = rights.find(each => each.id === id)?.items ?? []
  const first = items.find(each => chosen.includes(each.id)) ?? items[0]
  return `${first?.shortName || first?.name || ''}${isMixed ? '...等' : ''}`
}

export const timesOf = ({ isUnlimited, times }: BookableRight) => (isUnlimited ? 'X 不限' : `X${times}`)
