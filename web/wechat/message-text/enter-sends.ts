/**
 * Sends a text when the user presses Enter without Shift, unless Enter confirms a word of an input method (key code
 * 229).
 */
export function enterSends(event: KeyboardEvent, send: () => unknown) {
  if (event.isComposing || event.keyCode === 229 || event.shiftKey) return
  event.preventDefault()
  void send()
}
