import type { FunctionalComponent } from 'vue'

/**
 * Re-renders its content separately from the component it's written in: typing in a sheet then doesn't re-render the sheet
 * with its transitions, or other parts with a boundary of their own.
 */
export const RenderBoundary: FunctionalComponent = (_, { slots }) => slots.default?.()
