import type { IconName } from '../icon/icon-names'

export interface ActionEntry {
  text: string
  key?: unknown
  suffix?: string
  dot?: boolean
}

/**
 * What an action sheet emits for a tapped entry: its key or index or, with `IsWhole`, the entry itself. The cancel button emits -1 or
 * `undefined`.
 */
export type ActionChoice<Entry, IsWhole> = Entry extends string
  ? IsWhole extends true
    ? Entry | undefined
    : number
  : (IsWhole extends true ? Entry : Entry extends { key: infer Key } ? Key : undefined) | -1

/** An entry with a function. A sheet with `return-obj` emits the entry, and the page then calls `run`. */
export interface ActionCommand extends ActionEntry {
  run: () => unknown
}

export interface ActionTip {
  tip: string
  color?: string
  icon?: IconName
}
