import { phaseTags, setTags } from '../customers/phases'
import { day } from '../salon/time'
import type { DemoStep } from './step'

/** Gives each customer with a beautician the tag of the phase that suits the last visit, purchases and reviews. */
export const addPhases: DemoStep = (salon, _, now) => {
  const courses = salon.propertys.groupBy(({ customerId }) => customerId)
  const reviews = salon.assessments.groupBy(({ customerId }) => customerId)
  const thisMonth = new Date(now).getMonth() + 1

  for (const customer of salon.customers.values()) {
    if (!customer.distributionSubUserNo || customer.isInvalid === 'Y') continue
    const own = courses.get(customer.id) ?? []
    const absent = customer.lastServiceTime ? (now - customer.lastServiceTime) / day : 0
    const timesLeft = own.reduce((sum, { times }) => sum + times, 0)
    const hasBought = own.some(({ createTs }) => createTs > now - 20 * day)
    const rating = reviews
      .get(customer.id)
      ?.at(-1)
      ?.assessmentDetail.find(({ isTotal }) => isTotal === 'Y')?.value
    const code = !customer.lastServiceTime
      ? 'VI-PTQ'
      : typeof rating === 'number' && rating <= 300
        ? 'VI-WTQ'
        : absent > Math.max(60, customer.serviceCycle * 2)
          ? 'VI-HDYJQ'
          : hasBought
            ? 'VI-XGGJQ'
            : Number(customer.birthDay?.slice(0, 2)) === thisMonth
              ? 'VI-GDQ'
              : timesLeft <= 4
                ? 'VI-XSQ'
                : 'VI-PTQ'
    setTags(customer, [...customer.tags, phaseTags.find(tag => tag.code === code)!])
  }
}
