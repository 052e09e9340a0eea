import { afterNextFrame } from '@/runtime/idle'

/**
 * Inserts `added` at the field's cursor or instead of the selected text, moves the cursor behind it, and returns the new text. Does nothing
 * if the text would become too long.
 */
export function insertAtCursor(field: HTMLTextAreaElement, added: string, maxLength: number) {
  const { selectionStart: start, selectionEnd: end, value } = field
  if (value.length - (end - start) + added.length > maxLength) return value
  field.setRangeText(added, start, end, 'end')
  const text = field.value
  const cursor = start + added.length
  // Sets the cursor again, because older versions of Chromium move it to the beginning before the next frame.
  afterNextFrame(() => field.value === text && field.setSelectionRange(cursor, cursor))
  return text
}
