import { nextTick } from 'vue'

/** Returns the text with `added` at the cursor of its field, and moves the cursor behind it. Too long texts stay unchanged. */
export function insertAtCursor(field: HTMLTextAreaElement, text: string, added: string, maxLength: number) {
  if (text.length + added.length > maxLength) return text
  const { selectionStart: start, selectionEnd: end } = field
  // The first tick ends when the caller has set the text, the second when the field shows it.
  void nextTick().then(() => nextTick()).then(() => field.setSelectionRange(start + added.length, start + added.length))
  return text.slice(0, start) + added + text.slice(end)
}
