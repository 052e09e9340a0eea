/**
 * Handles the Enter key in a text field: calls `send`, unless Shift is pressed or Enter confirms a word of an input method (key code 229).
 * Doesn't check the key, so use it with `@keydown.enter`.
 */
export function enterSends(event: KeyboardEvent, send: () => unknown) {
  if (event.isComposing || event.keyCode === 229 || event.shiftKey) return
  event.preventDefault()
  void send()
}
