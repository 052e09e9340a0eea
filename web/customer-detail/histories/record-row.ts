import type { DebtRecord } from '@/core/records/history'
import type { CustomerCoupon } from '@/core/records/coupon'
import type { Id } from '@/core/wire'

export interface Opened {
  bill?: Id
  /** Id of the asset whose change history is opened. */
  property?: Id
  debt?: DebtRecord
  coupon?: CustomerCoupon
}

/** What a figure means for the customer. Determines its colour. */
export type Tone = 'spent' | 'owed' | 'nothing'

export interface Figure {
  text: string
  tone?: Tone
}

/** Labels for the items of an exchange: those that the customer has returned, and those that the customer has received. */
export const exchangeNames = { returned: '换出', received: '换入' }

interface RecordItem {
  exchange?: keyof typeof exchangeNames
  name: string
  marks?: string[]
  count?: string
}

/** What a list of records shows for a record. `purchase-rows.ts` and `money-rows.ts` create the rows, with their texts and dates. */
export interface RecordRow {
  items: RecordItem[]
  side?: Figure & { label?: string }
  /** Changed balances. `after` is the balance after the change. */
  sums?: (Figure & { label: string; after?: string })[]
  notes?: string[]
  staff?: string
  date: string
  bill?: Id
  noBill?: string
  /** Whether records of this kind never have a bill, so that the row can't be tapped. */
  isPlain?: boolean
  more?: { text: string; opens: Opened }
}
