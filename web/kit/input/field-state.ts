import { inject, provide, type InjectionKey } from 'vue'

interface FieldState {
  required?: boolean
  invalid?: boolean
}

const key: InjectionKey<() => FieldState> = Symbol('field state')

/** Tells the text fields inside a component whether they are required or invalid. */
export const provideFieldState = (state: () => FieldState) => provide(key, state)

export function useFieldAttributes() {
  const state = inject(key, (): FieldState => ({}))
  return () => ({ 'aria-required': state().required || undefined, 'aria-invalid': state().invalid || undefined })
}
