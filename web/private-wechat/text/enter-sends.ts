/**
 * Sends with the Enter key of a field: `@keydown.enter="enterSends($event, send)"`. Enter that takes a word from the input
 * method isn't meant for us; some browsers tell so by the old code alone.
 */
export function enterSends(event: KeyboardEvent, send: () => unknown) {
  if (event.isComposing || event.keyCode === 229 || event.shiftKey) return
  event.preventDefault()
  void send()
}
