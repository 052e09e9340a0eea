/**
 * Sends with the Enter key of a field: `@keydown.enter="enterSends($event, send)"`. Ignores the Enter key
 * that confirms a word of the input method, for which some browsers only set the old `keyCode`.
 */
export function enterSends(event: KeyboardEvent, send: () => unknown) {
  if (event.isComposing || event.keyCode === 229 || event.shiftKey) return
  event.preventDefault()
  void send()
}
