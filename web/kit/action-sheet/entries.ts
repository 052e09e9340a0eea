import type { IconName } from '../icon/icon-names'

/** An entry of an action sheet that has more than a text. */
export interface ActionEntry {
  text: string
  key?: unknown
  suffix?: string
  dot?: boolean
}

/** A text below an entry of an action sheet. */
export interface ActionTip {
  tip: string
  color?: string
  icon?: IconName
}
