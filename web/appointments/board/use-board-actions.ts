import { deleteShiftSchedule, saveShiftSchedule } from '@/core/calls/attendance'
import { createBooking, updateBooking } from '@/core/calls/bookings'
import type { Booking, BookingCreation } from '@/core/records/booking'
import { message } from '@/core/services'
import type { EpochMs, Id, Reply } from '@/core/wire'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'
import { at } from '@/salon/booking/span'
import { changeLatest } from '../latest'
import { columnOf, type Block, type Column } from './day/day-board'
import type { Place } from './day/refusal'
import { refusals } from '../refusals'
import type { useBoard } from './use-board'

const personOf = ({ staff }: Column) => ({ userId: staff?.id ?? null, userNo: staff?.no ?? null, userName: staff?.name ?? null })

/** Changes that are made on the board itself. Rejected ones are undone. */
export function useBoardActions({ day, now, shopId, shop, board, sent }: ReturnType<typeof useBoard>) {
  const { save, saving } = useSave((change: () => Promise<Reply>) => whileLoading(change()))

  async function change(done: string, send: () => Promise<Reply>) {
    let content: unknown
    const isDone = await save(async () => {
      const reply = await send()
      content = reply.content
      return reply
    })
    // The server may explain what else it has changed.
    if (isDone) message.showToast({ title: typeof content === 'string' && content ? content : done })
    return isDone
  }

  const spanOf = ({ from, to }: Place) => ({ startTime: at(day.value, from), endTime: at(day.value, to) })

  /** Shows the entry in its new place at once, and in the old one again if the server refuses. */
  async function move({ entry }: Block, place: Place) {
    const column = columnOf(board.value!, place.columnId)
    if (!column) return void message.showToast({ title: refusals.closed })
    const span = spanOf(place)
    const changes: Partial<Booking> = {
      ...span,
      // Also if the column hasn't changed: a colleague may have moved the entry meanwhile.
      ...personOf(column),
      ...(entry.status === 'EXPIRED' && span.startTime > now.value && { status: 'NORMAL' }),
    }
    sent.value = { ...entry, ...changes }
    const isMoved = await change(entry.isOccupy === 'N' ? '预约修改成功！' : '修改占用成功！', () => changeLatest(entry, changes))
    if (!isMoved) sent.value = undefined
  }

  /** Resolves with the new entry's id, or with `undefined` if the server refused it. */
  async function occupy(column: Column, span: { startTime: EpochMs; endTime: EpochMs }, isOccupy: 'Y' | 'A') {
    const entry: BookingCreation = { shopId: shopId.value!, ...personOf(column), ...span, isOccupy }
    let id: Id | undefined
    const isDone = await change(isOccupy === 'A' ? '全天占用成功！' : '占用成功', async () => {
      const reply = await createBooking(entry)
      id = reply.content ?? undefined
      return reply
    })
    return isDone ? id : undefined
  }

  return {
    saving,
    move,
    occupy: (column: Column, place: Place) => occupy(column, spanOf(place), 'Y'),
    /** From the opening time, or from the next free slot on, to closing time. */
    occupyDay(column: Column, earliest: number) {
      const { opens, closes } = shop.value!.settings.hours
      const from = Math.max(opens, earliest)
      if (from >= closes) return void message.showToast({ title: '已过可预约时间，不可占用' })
      return occupy(column, { startTime: at(day.value, from), endTime: at(day.value, closes) }, 'A')
    },
    cancel: (entry: Booking) =>
      change('取消占用成功！', () =>
        entry.isOccupy === 'A' ? updateBooking({ type: 'CANCEL_OCCUPY', id: entry.id }) : changeLatest(entry, { status: 'CANCEL' })),
    note: (entry: Booking, remark: string) =>
      change(entry.remark ? '修改占用备注成功' : '添加占用备注成功', () => changeLatest(entry, { remark: remark.trim() })),
    giveLeave: ({ staff }: Column) =>
      change('休假成功', () => saveShiftSchedule({
        type: 'VOCATION',
        userScheduleList: [{ shopId: shopId.value!, userId: staff!.id, userName: staff!.name, shiftDate: day.value }],
      })),
    endLeave: (id: Id) => change('取消休假成功', () => deleteShiftSchedule({ ids: [id] })),
  }
}
