import type { FunctionalComponent } from 'vue'

/**
 * What stands in it is drawn by itself: a letter that is typed in a sheet draws neither the sheet anew, with its movements,
 * nor the parts around the letter that have such a place of their own.
 */
export const OwnPart: FunctionalComponent = (_, { slots }) => slots.default?.()
