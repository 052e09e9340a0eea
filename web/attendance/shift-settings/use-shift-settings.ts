import { computed, watch } from 'vue'
import { confirm } from '@/runtime/confirm'
import { deleteShiftConfig, saveShiftConfig } from '@/core/calls/attendance'
import type { CheckWindows, SavedShift, ShiftConfig } from '@/core/records/attendance'
import { useAnswer } from '@/core/router/pages'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'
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

const noWindows = { checkInTimeStart: undefined, checkInTimeLen: undefined, checkOutTimeStart: undefined, checkOutTimeLen: undefined }
const goneText = ({ name }: SavedShift) => `班次“${name}”已被删除`

/** Returns an error message for the first invalid shift. Shifts can't continue past midnight. */
export function findMistake(shifts: SavedShift[]) {
  for (const { name, checkInTime, checkOutTime } of shifts) {
    if (!name.trim()) return '请输入班次名称！'
    if (!checkInTime || !checkOutTime) return '请选择班次时间！'
    if (checkOutTime <= checkInTime) return `下班时间不能${checkOutTime < checkInTime ? '小于' : '等于'}上班时间`
  }
}

/** Adds the server's ids to new shifts that were saved although the response got lost. Without an id, they would be created again. */
export function addIdsOfSavedShifts(drafts: SavedShift[], saved: ShiftConfig[]) {
  for (const draft of drafts) {
    draft.id ??= saved.find(
      ({ id, name, checkInTimeValue, checkOutTimeValue }) =>
        name === draft.name
        && checkInTimeValue === draft.checkInTime
        && checkOutTimeValue === draft.checkOutTime
        && drafts.every(each => each.id !== id),
    )?.id
  }
}

export function useShiftSettings(shopId: Id) {
  const { answer, failure, loading, load } = useLatest(loadShifts, { of: 'shift' })
  const reload = () => load(shopId)
  void reload()

  const createShift = (): SavedShift => ({ name: '', shopId, checkInTime: '', checkOutTime: '' })
  const toInput = (saved: ShiftConfig[] = []) => ({ shifts: saved.length ? saved.map(toDraft) : [createShift()] })
  const closePage = useAnswer<'attendanceSetClass'>()
  let staysOpen = false
  /** The shifts on the server, loaded right before saving. Shows which shifts a colleague has deleted. */
  let current: ShiftConfig[] = []

  const { draft, isChanged, markSaved, save } = useForm({
    start: () => toInput(answer.value),
    async latest() {
      current = await loadShifts(shopId)
      addIdsOfSavedShifts(draft.value.shifts, current)
      return toInput(current)
    },
    validate: ({ shifts }) => findMistake(shifts),
    async send({ shifts }) {
      const gone = shifts.find(({ id }) => id && !current.some(each => each.id === id))
      if (!gone) return whileLoading(saveShiftConfig(shifts))
      message.showToast({ title: goneText(gone) })
      return false
    },
    onSaved: () => message.showToast({ title: '班次设置成功' }),
    close: () => (staysOpen ? undefined : closePage()),
  })
  // New shifts need their ids before the form merges the reloaded shifts into the draft ("sync"). Otherwise they would appear twice.
  watch(answer, saved => addIdsOfSavedShifts(draft.value.shifts, saved ?? []), { flush: 'sync' })

  const { save: sendRemoval } = useSave((id: Id) => whileLoading(deleteShiftConfig(id)))

  /** Removes a shift. If it is already saved, asks first and deletes it on the server. */
  async function remove(index: number) {
    const { id, name } = draft.value.shifts[index]!
    if (id) {
      const question = { content: `确认删除班次“${name}”吗？`, confirmText: '删除', cancelText: '再想想' }
      if (!(await confirm(question)) || !(await sendRemoval(id))) return
      message.showToast({ title: '删除班次成功', icon: 'success' })
    }
    const hadChanges = isChanged()
    const others = draft.value.shifts.filter((each, place) => (id ? each.id !== id : place !== index))
    draft.value.shifts = others.length ? others : [createShift()]
    if (!hadChanges) markSaved()
  }

  /** Changes a shift in the form. If a colleague has deleted it, shows a message. Returns whether the shift still exists. */
  function changeShift(shift: SavedShift, changes: Partial<SavedShift>) {
    // After a reload, the form contains a new object for the same shift.
    const current = draft.value.shifts.find(each => each === shift || (!!shift.id && each.id === shift.id))
    if (current) Object.assign(current, changes)
    else message.error(goneText(shift))
    return !!current
  }

  return {
    draft,
    /** Error message if the shifts could never be loaded. Empty if only a reload has failed, so that the form stays visible. */
    failure: computed(() => (answer.value ? '' : failure.value)),
    isFirstLoad: () => loading.value && !answer.value,
    reload,
    add: () => void draft.value.shifts.push(createShift()),
    remove,
    /** Sets the times of a shift and removes its times for checking in and out, because they no longer fit. */
    setTimes: (shift: SavedShift, checkInTime: string, checkOutTime: string) =>
      changeShift(shift, { ...noWindows, checkInTime, checkOutTime }),
    async saveWindows(shift: SavedShift, windows: CheckWindows) {
      if (!changeShift(shift, windows)) return
      staysOpen = true
      await save()
      staysOpen = false
    },
    save,
  }
}
