import type { Customer } from '@/core/records/customer'
import type { DayLine } from '@/core/records/phase-report'
import type { StaffUser } from '@/core/records/staff'

/** A beautician with customers or, if the day is listed by customer, a customer with beauticians. */
export interface DayBlock {
  /** The head, by which it is listed. */
  beautician?: StaffUser
  customer?: Customer
  lines: DayLine[]
}

/** Groups the lines of a day by these beauticians, or by customer if there are none given. Groups without lines are left out. */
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

/** A row of the list: the head of a group, or one of its lines. */
export interface DayRow {
  key: string
  block: DayBlock
  line?: DayLine
  isLast: boolean
}

/** Visits without a booking have no id. */
const keyOf = ({ reservationId, userId, customer }: DayLine) => reservationId ?? `${userId}-${customer?.id}`

export const rowsOf = (blocks: readonly DayBlock[]): DayRow[] => blocks.flatMap((block, place) => [
  { key: `${place}`, block, isLast: false },
  ...block.lines.map((line, index) => ({ key: `${place}/${keyOf(line)}`, block, line, isLast: index === block.lines.length - 1 })),
])
