import { inject, onUnmounted, type InjectionKey } from 'vue'

/** What a shell page hears from the phone. */
export interface PageLife {
  /** The page has come to the front, for the first time or again. */
  shown?(): void
  /** The app has gone to the background, or another page covers this one. */
  hidden?(): void
  /** Answers true when the page has dealt with it. */
  back?(by: 'key' | 'navigation'): boolean
}

export const pageLives: InjectionKey<Set<PageLife>> = Symbol('life of the page')

/** Called in the set-up of a shell page. */
export function usePageLife(life: PageLife) {
  const lives = inject(pageLives)
  lives?.add(life)
  onUnmounted(() => lives?.delete(life))
}
