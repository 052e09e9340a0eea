import { computed } from 'vue'
import { confirm } from '@/runtime/confirm'
import { isSameJson } from '@/core/json'
import { deleteShiftConfig, saveShiftConfig } from '@/core/calls/attendance'
import type { CheckWindows, SavedShift, ShiftConfig } from '@/core/records/attendance'
import { useAnswer } from '@/core/router/pages'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { loadShifts } from '../shifts'

function toDraft({
  id,
  name,
  shopId,
  checkInTimeValue,
  checkOutTimeValue,
  checkInTimeStart,
  checkInTimeLen,
  checkOutTimeStart,
  checkOutTimeLen,
}: ShiftConfig): SavedShift {
  const windows = { checkInTimeStart, checkInTimeLen, checkOutTimeStart, checkOutTimeLen }
  return { id, name, shopId, checkInTime: checkInTimeValue, checkOutTime: checkOutTimeValue, ...windows }
}

export const proposedTimes = { start: '09:00', end: '18:00' }

const noWindows = { checkInTimeStart: undefined, checkInTimeLen: undefined, checkOutTimeStart: undefined, checkOutTimeLen: undefined }
const textsOf = ({ name, checkInTime, checkOutTime }: SavedShift) => [name, checkInTime, checkOutTime]
const goneText = ({ name }: SavedShift) => `班次“${name}”已被删除`

/** Returns an error message for the first invalid shift. Shifts can't continue past midnight. */
export function findMistake(shifts: SavedShift[]) {
  for (const { name, checkInTime, checkOutTime } of shifts) {
    if (!name.trim()) return '请输入班次名称！'
    if (!checkInTime || !checkOutTime) return '请选择班次时间！'
    if (checkOutTime <= checkInTime) return `下班时间不能${checkOutTime < checkInTime ? '小于' : '等于'}上班时间`
  }
}

/** Negative id of the shift that was added last. New shifts have negative ids until the server has given them real ones. */
let lastNewId = -1
const isNew = ({ id = -1 }: SavedShift) => id < 0

/** Loads the shifts of a shop into a form. The form is saved as a whole; only deletions are sent immediately. */
export function useShiftSettings(shopId: Id) {
  /** The new shifts in the last request to save. The server may have stored them even if the response was lost. */
  let sentNew: SavedShift[] = []

  /**
   * Loads the shop's shifts. If an earlier attempt to save has already stored new shifts, copies their real ids to the form, so that the
   * next attempt doesn't add these shifts again.
   */
  async function loadCurrent() {
    const shifts = await loadShifts(shopId)
    for (const { id, name, checkInTime, checkOutTime } of sentNew) {
      const added = draft.value.shifts.find(shift => shift.id === id)
      const stored = shifts.find(
        each => each.name === name && each.checkInTimeValue === checkInTime && each.checkOutTimeValue === checkOutTime,
      )
      if (added && stored) added.id = stored.id
    }
    return shifts
  }
  const { answer, failure, loading, load } = useLatest(loadCurrent, { of: 'shift' })
  void load()

  const createShift = (id = -1): SavedShift => ({ id, name: '', shopId, checkInTime: '', checkOutTime: '' })
  const toInput = (saved: ShiftConfig[] = []) => ({ shifts: saved.length ? saved.map(toDraft) : [createShift()] })
  const closePage = useAnswer<'attendanceSetClass'>()
  let staysOpen = false
  /** The shifts on the server, loaded right before saving. Shows which shifts a colleague has deleted. */
  let current: ShiftConfig[] = []

  const { draft, isChanged, markSaved, save } = useForm({
    start: () => toInput(answer.value),
    async latest() {
      current = await whileSaving(loadCurrent())
      return toInput(current)
    },
    validate: ({ shifts }) => findMistake(shifts),
    async send({ shifts }) {
      const gone = shifts.find(shift => !isNew(shift) && !current.some(({ id }) => id === shift.id))
      sentNew = shifts.filter(isNew)
      if (!gone) return whileSaving(saveShiftConfig(shifts.map(shift => (isNew(shift) ? { ...shift, id: undefined } : shift))))
      message.error(goneText(gone))
      return false
    },
    onSaved(reply, { shifts }) {
      const hadChanges = isChanged()
      // Replaces the negative ids of new shifts. The reply contains the ids in the order in which the shifts were sent.
      for (const [place, { id }] of shifts.entries())
        for (const shift of draft.value.shifts) if (shift.id === id) shift.id = reply.content?.[place] ?? id
      // If the shifts were reloaded during the save, the form already had the new ids, so `hadChanges` is true even without new input. The
      // texts show whether the user has really changed something.
      if (!hadChanges || isSameJson(draft.value.shifts.map(textsOf), shifts.map(textsOf))) markSaved()
      message.showToast({ title: '班次设置成功' })
    },
    close: () => (staysOpen ? undefined : closePage()),
  })

  const { save: sendRemoval } = useSave((id: Id) => whileSaving(deleteShiftConfig(id)))

  async function remove(index: number) {
    const shift = draft.value.shifts[index]!
    const { id, name } = shift
    if (!isNew(shift)) {
      const question = { content: `确认删除班次“${name}”吗？`, confirmText: '删除', cancelText: '再想想' }
      if (!(await confirm(question)) || !(await sendRemoval(id!))) return
      message.showToast({ title: '删除班次成功', icon: 'success' })
    }
    const hadChanges = isChanged()
    const others = draft.value.shifts.filter(each => each.id !== id)
    draft.value.shifts = others.length ? others : [createShift()]
    if (!hadChanges) markSaved()
  }

  function changeShift(shift: SavedShift, changes: Partial<SavedShift>) {
    // After a reload, the form contains a new object for the same shift.
    const current = draft.value.shifts.find(({ id }) => id === shift.id)
    if (current) Object.assign(current, changes)
    else message.error(goneText(shift))
    return !!current
  }

  return {
    draft,
    /** Error message if the shifts could never be loaded. Empty if only a reload has failed, so that the form stays visible. */
    failure: computed(() => (answer.value ? '' : failure.value)),
    isFirstLoad: () => loading.value && !answer.value,
    reload: load,
    add: () => void draft.value.shifts.push(createShift(--lastNewId)),
    remove,
    /** Sets the times of a shift and removes its times for checking in and out, because they no longer fit. Saves nothing yet. */
    setTimes: (shift: SavedShift, checkInTime: string, checkOutTime: string) =>
      changeShift(shift, { ...noWindows, checkInTime, checkOutTime }),
    /**
     * Sets the periods for checking in and out, and saves the whole form without closing the page. Other new shifts that are incomplete
     * aren't saved, but stay in the form.
     */
    async saveWindows(shift: SavedShift, windows: CheckWindows) {
      if (!changeShift(shift, windows)) return
      const isUnfinished = (each: SavedShift) => isNew(each) && each.id !== shift.id && !!findMistake([each])
      const unfinished = draft.value.shifts.filter(isUnfinished)
      draft.value.shifts = draft.value.shifts.filter(each => !unfinished.includes(each))
      staysOpen = true
      await save()
      staysOpen = false
      draft.value.shifts.push(...unfinished)
    },
    save,
  }
}
