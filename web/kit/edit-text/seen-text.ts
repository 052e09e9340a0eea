import { watch } from 'vue'

/**
 * Returns a function that returns the stored text on which the user's input is based. If a colleague changes the text before the user does,
 * this is the colleague's text.
 */
export function useSeenText(shown: () => string, stored: () => string) {
  let seen = stored()
  watch([shown, stored], ([text, latest]) => {
    if (text === latest) seen = latest
  })
  return () => seen
}
