/** A choice that is more than its text. */
export interface ActionEntry {
  text: string
  key?: unknown
  /** A short tag after the text. */
  suffix?: string
  /** A red dot before the text: something new waits there. */
  dot?: boolean
}

/** A line under a choice. */
export interface ActionTip {
  tip: string
  color?: string
  /** A glyph before the text. */
  icon?: string
}
