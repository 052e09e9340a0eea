import type { DebtRecord } from '@/core/records/history'
import type { CustomerCoupon } from '@/core/records/coupon'
import type { Id } from '@/core/wire'

/** What records can open. */
export interface Opened {
  bill?: Id
  /** An asset's change history. */
  property?: Id
  /** A debt's repayments. */
  debt?: DebtRecord
  /** A coupon's rules. */
  coupon?: CustomerCoupon
}

/** The meaning of a figure for the customer, which determines its colour. */
export type Tone = 'gained' | 'owed' | 'nothing'

export interface Figure {
  text: string
  tone?: Tone
}

interface RecordItem {
  /** For exchanges: returned or received. */
  way?: '换出' | '换入'
  name: string
  marks?: string[]
  count?: string
}

/** The row of a record of any kind. */
export interface RecordRow {
  items: RecordItem[]
  /** The main figure, at the end of the first line. */
  side?: Figure & { label?: string }
  /** Changed balances, each with the balance after the change. */
  sums?: (Figure & { label: string; after?: string })[]
  /** Short facts beside the date. */
  notes?: string[]
  staff?: string
  date: string
  bill?: Id
  /** Message if there is no bill. */
  noBill?: string
  /** Whether this kind of record never has a bill. */
  isPlain?: boolean
  more?: { text: string; opens: Opened }
}
