import type { Point } from './shapes'

const width = 100
const height = 30

/**
 * Adds a text field to `container` at a point and returns the field; the caller has to remove it. The field gets the focus at once, because
 * phones only show the keyboard in response to a tap.
 */
export function openTextBox(container: HTMLElement, { x, y }: Point, color: string): HTMLInputElement {
  const field = document.createElement('input')
  const left = x + width > container.clientWidth ? x - width : x
  const top = y + height > container.clientHeight ? y - height : y
  field.className = 'mark-text'
  field.placeholder = '请输入文字'
  Object.assign(field.style, { left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px`, color })
  container.append(field)
  field.focus()
  return field
}
