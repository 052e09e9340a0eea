import type { FunctionalComponent } from 'vue'

/** Renders its slot as a separate component. So typing in a field only renders the slot again, not the sheet around it. */
export const RenderBoundary: FunctionalComponent = (_, { slots }) => slots.default?.()
