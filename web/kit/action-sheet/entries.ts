import type { IconName } from '../icon/icon-names'

export interface ActionEntry {
  text: string
  key?: unknown
  suffix?: string
  dot?: boolean
}

/**
 * What an action sheet emits for a tap on an entry or, with -1 or `undefined`, on the cancel button. `IsWhole` means that it emits whole
 * entries instead of keys and indexes.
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
