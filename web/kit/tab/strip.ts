import type { InjectionKey, Ref } from 'vue'

/** What the tabs of a strip share. */
export interface TabStrip {
  /** The tabs in the order they stand in. */
  items: HTMLElement[]
  current: Ref<number>
  join(item: HTMLElement): void
  leave(item: HTMLElement): void
}

export const tabStripKey: InjectionKey<TabStrip> = Symbol('tab strip')
