import type { Ref } from 'vue'

const all = new Set<() => void>()

/**
 * State that several pages share and that belongs to who is signed in. It begins anew when somebody else comes, and when
 * she herself goes on at another merchant or in another role:
 *
 *     export const search = hers(() => ref({ text: '', tags: [] as Id[] }))
 */
export function hers<State extends Ref>(begin: () => State): State {
  const state = begin()
  all.add(() => (state.value = begin().value))
  return state
}

/** Only the session and the metadata store call this: they know when she changes. */
export function emptyHers() {
  for (const empty of all) empty()
}
