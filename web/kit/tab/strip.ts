import type { InjectionKey, Ref } from 'vue'

export interface TabStrip {
  items: HTMLElement[]
  current: Ref<number>
  addTab(item: HTMLElement): void
  removeTab(item: HTMLElement): void
}

export const tabStripKey: InjectionKey<TabStrip> = Symbol('tab strip')
