import type { FunctionalComponent } from 'vue'

/** Holds what stands in a layer: a letter that is typed there draws this anew, and not the layer with its movements. */
export const LayerContent: FunctionalComponent = (_, { slots }) => slots.default?.()
