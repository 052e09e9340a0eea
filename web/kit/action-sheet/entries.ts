/** A choice with more than a text. */
export interface ActionEntry {
  text: string
  key?: unknown
  /** A short tag after the text. */
  suffix?: string
  /** A red dot before the text, for something new. */
  dot?: boolean
}

/** A line below a choice. */
export interface ActionTip {
  tip: string
  color?: string
  /** An icon before the text. */
  icon?: string
}
