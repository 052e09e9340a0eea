import { watch } from 'vue'

/**
 * Returns a function that returns the `stored` text on which the user's input in an editor is based. An editor that the user hasn't changed
 * shows a colleague's new text, so that the input is then based on that one.
 */
export function useSeenText(shown: () => string, stored: () => string) {
  let seen = stored()
  watch([shown, stored], ([text, latest]) => {
    if (text === latest) seen = latest
  })
  return () => seen
}
