import type { InjectionKey, Ref } from 'vue'

/** State shared by the tabs of a row. */
export interface TabStrip {
  /** The tabs in their order. */
  items: HTMLElement[]
  current: Ref<number>
  join(item: HTMLElement): void
  leave(item: HTMLElement): void
}

export const tabStripKey: InjectionKey<TabStrip> = Symbol('tab strip')
