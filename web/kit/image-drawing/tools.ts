import type { IconName } from '../icon/icon-names'

/** A drawing tool. If it is empty, fingers move the picture and the shapes. */
export type Tool = 'arrow' | 'rect' | 'ellipse' | 'text' | 'pencil' | 'eraser' | ''

export const tools: { label: string; icon: IconName; tool: Tool }[] = [
  { label: '箭头', icon: 'arrow-up-right', tool: 'arrow' },
  { label: '方形', icon: 'square', tool: 'rect' },
  { label: '圆形', icon: 'circle', tool: 'ellipse' },
  { label: '文字', icon: 'letter-t', tool: 'text' },
  { label: '涂鸦', icon: 'scribble', tool: 'pencil' },
  { label: '橡皮擦', icon: 'eraser', tool: 'eraser' },
]

export const colors = ['#E82742', '#FA9D3B', '#FFC300', '#91D300', '#07C160', '#10AEFE', '#6467F0', '#2B2B2C']

export const sizes = [
  { label: '小', size: 1 },
  { label: '中', size: 2 },
  { label: '大', size: 3 },
]

export interface Pen {
  tool: Tool
  /** 1 (thin) to 3 (thick). */
  size: number
  color: string
}

const lineWidths = [1, 2, 5]
const widths: Partial<Record<Tool, number[]>> = { text: [16, 32, 50], eraser: [10, 20, 30] }

/** Returns the width of the pen's lines, or the height of its letters, in screen pixels. */
export const widthOf = ({ tool, size }: Pen) => (widths[tool] ?? lineWidths)[size - 1]!
