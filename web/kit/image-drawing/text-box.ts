import type { Point } from './shapes'

const width = 100
const height = 30

/**
 * Opens a text field at a point of the canvas and returns it; the caller has to remove it. It gets the focus at once, because phones only
 * show the keyboard in response to a tap.
 */
export function openTextBox(canvas: HTMLElement, { x, y }: Point, color: string): HTMLInputElement {
  const field = document.createElement('input')
  const left = x + width > canvas.clientWidth ? x - width : x
  const top = y + height > canvas.clientHeight ? y - height : y
  field.className = 'mark-text'
  field.placeholder = '请输入文字'
  Object.assign(field.style, { left: `${left}px`, top: `${top}px`, width: `${width}px`, height: `${height}px`, color })
  canvas.append(field)
  field.focus()
  return field
}
