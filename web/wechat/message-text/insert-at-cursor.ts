import { afterNextFrame } from '@/runtime/idle'

/**
 * Returns the text with `added` at the cursor or instead of the selected text, and moves the cursor behind it. If the text would become too
 * long, returns it unchanged. The caller has to show the returned text in the field.
 */
export function insertAtCursor(field: HTMLTextAreaElement, text: string, added: string, maxLength: number) {
  const { selectionStart: start, selectionEnd: end } = field
  if (text.length - (end - start) + added.length > maxLength) return text
  // By then, the field displays the text, and older versions of Chromium have moved the cursor to the beginning.
  afterNextFrame(() => field.setSelectionRange(start + added.length, start + added.length))
  return text.slice(0, start) + added + text.slice(end)
}
