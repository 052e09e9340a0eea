/** A choice that is more than its text. */
export interface ActionEntry {
  text: string
  key?: unknown
  /** A short tag after the text. */
  suffix?: string
}

/** A line under a choice. */
export interface ActionTip {
  tip: string
  color?: string
  /** A glyph before the text. */
  icon?: string
}
