import type { Ref } from 'vue'

const resets = new Set<() => void>()

/**
 * Creates shared state that belongs to the signed-in user. It is reset when another user signs in, and when the user
 * changes the merchant or role:
 *
 *     export const search = perUser(() => ref({ text: '', tags: [] as Id[] }))
 */
export function perUser<State extends Ref>(create: () => State): State {
  const state = create()
  resets.add(() => (state.value = create().value))
  return state
}

export function resetUserState() {
  for (const reset of resets) reset()
}
