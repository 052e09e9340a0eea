import type { BookableBenefit, BookingChoice } from '../booking/benefits'

export const benefitIcons: Partial<Record<BookableBenefit['type'], string>> = {
  TRIAL: 'qyr-weworktiyan2',
  BONUS: 'qyr-weworkzengsong2',
}

/** The services chosen of a benefit, or those that it starts with. */
export function labelOf({ id, items, isMixed }: BookableBenefit, { benefits }: BookingChoice) {
  const chosen = benefits.find(each => each.id === id)?.items ?? []
  const first = items.find(each => chosen.includes(each.id)) ?? items[0]
  return `${first?.shortName || first?.name || ''}${isMixed ? '...等' : ''}`
}

export const timesOf = ({ isUnlimited, times }: BookableBenefit) => (isUnlimited ? 'X 不限' : `X${times}`)
