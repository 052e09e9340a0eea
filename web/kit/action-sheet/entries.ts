/** An entry of an action sheet that has more than a text. */
export interface ActionEntry {
  text: string
  key?: unknown
  /** A short tag after the text. */
  suffix?: string
  /** A red dot before the text, for something new. */
  dot?: boolean
}

/** A text below an entry of an action sheet. */
export interface ActionTip {
  tip: string
  color?: string
  icon?: string
}
