import type { DebtRecord } from '@/core/records/history'
import type { CustomerCoupon } from '@/core/records/coupon'
import type { Id } from '@/core/wire'

/** What can be opened from records. */
export interface Opened {
  bill?: Id
  /** An asset, with what has become of it. */
  property?: Id
  /** With what was paid of it. */
  debt?: DebtRecord
  /** With its rules. */
  coupon?: CustomerCoupon
}

/** What a figure means for her, where it isn't plain. */
export type Tone = 'gained' | 'owed' | 'nothing'

export interface Figure {
  text: string
  tone?: Tone
}

interface RecordItem {
  /** Of what was exchanged: whether it went or came. */
  way?: '换出' | '换入'
  name: string
  marks?: string[]
  count?: string
}

/** What the row of a record says, whatever kind it is. */
export interface RecordRow {
  items: RecordItem[]
  /** What counts most, at the end of the first line. */
  side?: Figure & { label?: string }
  /** Money that has changed, with what there was of it then. */
  sums?: (Figure & { label: string; after?: string })[]
  /** Short facts beside the date. */
  notes?: string[]
  staff?: string
  date: string
  bill?: Id
  /** Why there is none. */
  noBill?: string
  /** Comes from no bill at all. */
  isPlain?: boolean
  more?: { text: string; opens: Opened }
}
