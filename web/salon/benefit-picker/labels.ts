import type { BookableBenefit, BookingChoice } from '../booking/benefits'

export function getBenefitLabel({ id, items, isMixed }: BookableBenefit, { benefits }: BookingChoice) {
  const chosen = benefits.find(each => each.id === id)?.items ?? []
  const first = items.find(each => chosen.includes(each.id)) ?? items[0]
  return `${first?.shortName || first?.name || ''}${isMixed ? '...等' : ''}`
}

/** Returns the source of a benefit if the customer has another benefit with the same service, otherwise "". */
export const getBenefitSource = ({ id, source, items }: BookableBenefit, benefits: readonly BookableBenefit[]) =>
  benefits.some(other => other.id !== id && other.items[0]?.id === items[0]?.id) ? source : ''

export const getBenefitTimes = ({ isUnlimited, times }: BookableBenefit) => (isUnlimited ? 'X 不限' : `X${times}`)
