/**
 * Sends the text of a field when the user presses Enter: `@keydown.enter="enterSends($event, send)"`. Ignores Enter if it
 * confirms a word of an input method. Some browsers report that only with the old `keyCode`.
 */
export function enterSends(event: KeyboardEvent, send: () => unknown) {
  if (event.isComposing || event.keyCode === 229 || event.shiftKey) return
  event.preventDefault()
  void send()
}
