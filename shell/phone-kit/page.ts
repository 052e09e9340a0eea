import { inject, onUnmounted, type InjectionKey } from 'vue'

export interface PageLife {
  shown?(): void
  /** Called when another page covers this one or the app goes to the background. */
  hidden?(): void
  /** Called when the user goes back. Returns whether the page has handled it. */
  back?(by: 'key' | 'navigation'): boolean
}

export const pageLives: InjectionKey<Set<PageLife>> = Symbol('life of the page')

export function usePageLife(life: PageLife) {
  const lives = inject(pageLives)
  lives?.add(life)
  onUnmounted(() => lives?.delete(life))
}
