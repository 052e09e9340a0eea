import type { Accounts } from '../sign-in/accounts'
import { createEntranceCode } from './entrance-code'

export const createAttendanceControls = ({ accounts }: { accounts: Accounts }) => ({
  readEntranceCode({ mobile }: { mobile: string }) {
    const [{ staff }] = accounts.find(mobile).posts
    return createEntranceCode(staff.shopId ?? 0, Date.now())
  },

  /** Returns the mobile number and name of the employee's newest colleague, who has no shifts and has never checked in. */
  findNewcomer({ mobile }: { mobile: string }) {
    const [{ salon, staff }] = accounts.find(mobile).posts
    const newcomer = salon.staff.where(({ shopId }) => shopId === staff.shopId).at(-1)!
    return { mobile: newcomer.mobile, name: newcomer.name }
  },
})
