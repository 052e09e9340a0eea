import { deleteShiftSchedule, saveShiftSchedule } from '@/core/calls/attendance'
import { createBooking, updateBooking } from '@/core/calls/bookings'
import type { Booking, BookingCreation } from '@/core/records/booking'
import { message } from '@/core/services'
import type { EpochMs, Id, Reply } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { timeAt } from '@/salon/booking/span'
import { useRemarkCheck } from '@/salon/note-editor/remark-check'
import { loadLatestBooking, updateLatestBooking } from '../latest-booking'
import { columnOf, type Block, type Column } from './day/day-board'
import type { BoardPosition } from './day/refusal'
import { refusals } from '../refusals'
import type { useBoard } from './use-board'

const employeeFields = ({ staff }: Column) => ({ userId: staff?.id ?? null, userNo: staff?.no ?? null, userName: staff?.name ?? null })

/** The actions that change bookings directly on the board. Each one shows the user whether it succeeded. */
export function useBoardActions({ day, now, shopId, shop, board, movedEntry }: ReturnType<typeof useBoard>) {
  const { save } = useSave((send: () => Promise<Reply>) => whileSaving(send()))

  async function sendChange(successText: string, send: () => Promise<Reply>) {
    let content: unknown
    const isDone = await save(async () => {
      const reply = await send()
      content = reply.content
      return reply
    })
    // Prefers the server's text, because it may mention further changes.
    if (isDone) message.showToast({ title: typeof content === 'string' && content ? content : successText })
    return isDone
  }

  const spanOn = (day: EpochMs, { from, to }: BoardPosition) => ({ startTime: timeAt(day, from), endTime: timeAt(day, to) })

  /**
   * Saves an entry's new time or column. The board shows the new position immediately, and the old one again after a failure. An expired
   * booking that is moved to a future time becomes valid again.
   */
  async function move({ entry }: Block, position: BoardPosition) {
    const column = columnOf(board.value!, position.columnId)
    if (!column) return void message.error(refusals.closed)
    const span = spanOn(entry.startTime, position)
    const changes: Partial<Booking> = {
      ...span,
      // The employee is always sent, because a colleague may have moved the entry to another column.
      ...employeeFields(column),
      ...(entry.status === 'EXPIRED' && span.startTime > now.value && { status: 'NORMAL' }),
    }
    movedEntry.value = { ...entry, ...changes }
    const isMoved = await sendChange(entry.isOccupy === 'N' ? '预约修改成功！' : '修改占用成功！', () =>
      updateLatestBooking(entry, changes),
    )
    if (!isMoved) movedEntry.value = undefined
  }

  /**
   * Blocks the time `span` for an employee, and returns the id of the new entry if the server has confirmed it. `isOccupy` is "Y" for a
   * single time, or "A" if `span` is the rest of the day.
   */
  async function occupy(column: Column, span: { startTime: EpochMs; endTime: EpochMs }, isOccupy: 'Y' | 'A') {
    const entry: BookingCreation = { shopId: shopId.value!, ...employeeFields(column), ...span, isOccupy }
    let id: Id | undefined
    const isDone = await sendChange(isOccupy === 'A' ? '全天占用成功！' : '占用成功', async () => {
      const reply = await createBooking(entry)
      id = reply.content ?? undefined
      return reply
    })
    return isDone ? id : undefined
  }

  const mayReplaceRemark = useRemarkCheck()
  /**
   * Saves the remark on a blocked time, and returns whether that succeeded. If a colleague has changed the remark since the user opened it,
   * first asks whether to replace it.
   */
  async function saveRemark(entry: Booking, text: string, signal: AbortSignal) {
    const latest = await showFailure(whileSaving(loadLatestBooking(entry.id).then(found => found ?? entry)))
    if (!latest || signal.aborted) return false
    const opened = entry.remark
    const typed = text.trim()
    if (!(await mayReplaceRemark({ id: entry.id, opened, typed, stored: latest.remark ?? '' })) || signal.aborted) return false
    return sendChange(opened ? '修改占用备注成功' : '添加占用备注成功', () => updateLatestBooking(entry, { remark: typed }))
  }

  return {
    move,
    saveRemark,
    occupy: (column: Column, position: BoardPosition) => occupy(column, spanOn(day.value, position), 'Y'),
    /** Blocks the rest of an employee's day: from `earliest`, but not before the opening time, until closing time. */
    occupyDay(column: Column, earliest: number) {
      const { opens, closes } = shop.value!.settings.hours
      const from = Math.max(opens, earliest)
      if (from >= closes) return void message.error('已过可预约时间，不可占用')
      return occupy(column, { startTime: timeAt(day.value, from), endTime: timeAt(day.value, closes) }, 'A')
    },
    cancel: (entry: Booking) =>
      sendChange('取消占用成功！', () =>
        entry.isOccupy === 'A' ? updateBooking({ type: 'CANCEL_OCCUPY', id: entry.id }) : updateLatestBooking(entry, { status: 'CANCEL' }),
      ),
    giveDayOff: ({ staff }: Column) =>
      sendChange('休假成功', () =>
        saveShiftSchedule({
          type: 'VOCATION',
          userScheduleList: [{ shopId: shopId.value!, userId: staff!.id, userName: staff!.name, shiftDate: day.value }],
        }),
      ),
    endDayOff: (id: Id) => sendChange('取消休假成功', () => deleteShiftSchedule({ ids: [id] })),
  }
}
