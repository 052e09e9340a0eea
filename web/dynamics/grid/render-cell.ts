import { h } from 'vue'
import { renderIcon } from '@/kit/icon/render-icon'
import type { DayChange } from '../day-records/day-changes'
import { describeCell, type Cell } from './rows'

/**
 * Renders a cell, and highlights what has just changed on its day (`change`). This is a function instead of a component, because a screen
 * shows a hundred cells.
 */
export function renderCell(cell: Cell, change?: DayChange) {
  const { icon, text, color, count = 0, hasPurchase } = describeCell(cell)
  const popsIf = (wanted: DayChange) => (change === wanted ? 'pops' : undefined)
  const parts = [icon ? renderIcon(icon, { class: popsIf('first') }) : h('span', { class: popsIf('first') }, text)]
  if (hasPurchase) parts.push(renderIcon('check', { class: 'purchase' }))
  if (count > 1) parts.push(h('i', { class: ['count', popsIf('more')] }, count))
  if (change === 'finished') parts.push(renderIcon('check', { class: 'done pops' }))
  return h('span', { class: 'grid-cell num', style: color && `color:${color}` }, parts)
}
