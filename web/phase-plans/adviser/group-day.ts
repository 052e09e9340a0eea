import type { Customer } from '@/core/records/customer'
import type { DayLine } from '../records/phase-report'
import type { StaffUser } from '@/core/records/staff'

/** The bookings and visits of a day that belong to a beautician or, if the merchant groups the day by customer, to a customer. */
export interface DayBlock {
  beautician?: StaffUser
  customer?: Customer
  lines: DayLine[]
}

/**
 * Groups the bookings and visits of a day by customer. If `beauticians` is set, groups them by beautician instead, and leaves out the
 * bookings and visits of other beauticians.
 */
export function groupLines(lines: readonly DayLine[], beauticians?: readonly StaffUser[]): DayBlock[] {
  if (beauticians) {
    return beauticians
      .map(beautician => ({ beautician, lines: lines.filter(({ userId }) => userId === beautician.id) }))
      .filter(block => block.lines.length)
  }
  const blocks = new Map<number | undefined, DayBlock>()
  for (const line of lines) {
    const customer = line.customer ?? undefined
    const block = blocks.get(customer?.id)
    if (block) block.lines.push(line)
    else blocks.set(customer?.id, { customer, lines: [line] })
  }
  return [...blocks.values()]
}

/** A row of the list: the heading of a group or, if `line` is set, one of the group's bookings or visits. */
interface DayRow {
  key: string
  block: DayBlock
  line?: DayLine
  isLast: boolean
}

/** Returns a key for a booking or visit. A visit without a booking has no id, and is identified by its employee and customer. */
export const lineKey = ({ reservationId, userId, customer }: DayLine) => reservationId ?? `${userId}-${customer?.id}`

export const toRows = (blocks: readonly DayBlock[]): DayRow[] =>
  blocks.flatMap((block, place) => [
    { key: `${place}`, block, isLast: false },
    ...block.lines.map((line, index) => ({ key: `${place}/${lineKey(line)}`, block, line, isLast: index === block.lines.length - 1 })),
  ])
