import { bindAttendanceDevice, createAttendanceRecord } from '@/core/calls/attendance'
import { confirm } from '@/runtime/confirm'
import type { CheckIn, EntranceCode, ShiftConfig } from '@/core/records/attendance'
import { contentOf } from '@/core/request/content-of'
import { environment, message, metadata, wecom } from '@/core/services'
import { readWechatIdentity } from '@/core/wecom/wechat-identity'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading, whileSaving } from '@/kit/requests/while-loading'
import { openPopup } from '@/runtime/popups'
import { topPage } from '@/runtime/stack'
import { loadShifts } from '../shifts'
import { ownPlannedShop } from '../shops'

async function readIdentity(): Promise<Pick<CheckIn, 'appCheckSn' | 'mpOpenid' | 'unionid'>> {
  return wecom.isQYWX ? readWechatIdentity() : { appCheckSn: await environment.getPushToken() }
}

async function linkPhone({ appCheckSn = '', mpOpenid }: CheckIn) {
  const isConfirmed = await confirm({
    title: '您正在操作绑定帐号',
    content: '当前账号首次在本设备打卡考勤，是否绑定账号至本设备？',
    confirmText: '确认',
    cancelText: '取消操作',
  })
  if (!isConfirmed) return false
  const link = { appCheckSn, ...(wecom.isQYWX && { crmSn: mpOpenid }) }
  contentOf(await whileSaving(bindAttendanceDevice(link, metadata.getMuser().id)))
  return true
}

const chooseShift = async (shifts: ShiftConfig[]) =>
  shifts.length > 1 ? openPopup<ShiftConfig>(() => whileLoading(import('./shift-sheet.vue')), { shifts }) : shifts[0]

function withShift(request: CheckIn, { id: shiftId, name, shortName, checkInTime, checkOutTime }: ShiftConfig): CheckIn {
  return { ...request, shiftSchedule: { shiftId, shift: { name, shortName, checkInTime, checkOutTime, shiftId } } }
}

/**
 * Sends a check-in. If the server requires a linked phone or a shift, asks the user and sends the check-in again. `wasLinked` is set after
 * linking the phone, so that the user isn't asked to link it twice.
 */
async function sendUntilAccepted(request: CheckIn, wasLinked = false, page = topPage()): Promise<boolean> {
  const sending = createAttendanceRecord(request)
  // Shows no loading indicator if the user left the page while the phone was being linked, because the indicator would block another page.
  const { code, message: text = '' } = await (page === topPage() ? whileSaving(sending) : sending)
  if (code === 'SUCCESS') {
    message.showToast({ title: '打卡成功', icon: 'success' })
    return true
  }
  /** Ends the check-in if the user has opened another page, because a question would seem to belong to that page. */
  function endIfPageLeft() {
    if (page !== topPage()) throw { message: '打卡未完成，请重新扫码' }
  }
  if (code === 'NO_BIND_SN' && !wasLinked) {
    endIfPageLeft()
    return (await linkPhone(request)) && sendUntilAccepted(request, true, page)
  }
  if (code === 'ATTENDANCE_NO_SHIFT_SCHEDULE' && !request.shiftSchedule) {
    endIfPageLeft()
    const shopId = ownPlannedShop()
    const shifts = shopId === undefined ? [] : await whileSaving(loadShifts(shopId))
    if (shifts.length) {
      endIfPageLeft()
      const shift = await chooseShift(shifts)
      return !!shift && sendUntilAccepted(withShift(request, shift), wasLinked, page)
    }
  }
  message.error(text || '打卡失败，请重试')
  return false
}

let isRunning = false

/**
 * Checks the user in or out, and returns whether the server has confirmed this. After a lost response, returns `false`, although the
 * check-in may have been recorded.
 */
export async function checkIn({ shopId, checkTime }: EntranceCode): Promise<boolean> {
  if (isRunning) return false
  isRunning = true
  try {
    const identity = await readIdentity().catch(() => undefined)
    if (identity) return !!(await showFailure(sendUntilAccepted({ shopId, checkTime, ...identity, isRange: 'Y' })))
    message.error('无法识别本机，请重启应用后再打卡')
    return false
  } finally {
    isRunning = false
  }
}
