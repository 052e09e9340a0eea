import { h, type VNodeArrayChildren } from 'vue'
import { getNow } from '@/core/format/clock'
import { formatTime } from '@/core/format/dates'
import type { Day } from '@/kit/date-picker/calendar'
import { renderIcon } from '@/kit/icon/render-icon'
import { marks, getDayMarks, isCheckInMissing, type CalendarContext } from '../day-marks/marks'
import { attendanceOn, type RosterRow } from './use-roster'

function renderMark(mark: keyof typeof marks) {
  const { icon, word, color } = marks[mark]
  return renderIcon(icon, { class: mark, style: `color:${color}`, 'aria-label': word })
}

/** Renders an employee's day in the roster. This is a function instead of a component, because a screen shows a hundred days. */
export function renderDay(row: RosterRow, day: Day, today: CalendarContext, isSelected: boolean) {
  const attendance = attendanceOn(row, day)
  const { plan, label, faults } = getDayMarks(attendance, today)
  const isMissing = plan === 'shift' && isCheckInMissing(attendance, today, formatTime(getNow(), 'HH:mm'))
  const cell = { class: isSelected ? 'roster-cell selected' : 'roster-cell', 'data-day': day, 'data-employee': row.userId }
  if (plan !== 'dayOff' && !faults.length && !isMissing && !isSelected) return h('span', cell, label)

  const parts: VNodeArrayChildren = [plan === 'dayOff' ? renderMark('dayOff') : label]
  if (plan && faults.length) parts.push(h('small', faults.map(renderMark)))
  if (isMissing) parts.push(h('small', { class: 'missing' }, '未打卡'))
  if (isSelected) parts.push(renderIcon('check', { class: 'tick', 'aria-label': '已选' }))
  return h('span', cell, parts)
}
