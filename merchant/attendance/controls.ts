import type { Accounts } from '../sign-in/accounts'
import { entranceCode } from './entrance-code'

/** Controls for the attendance in an employee's shop. */
export const createAttendanceControls = ({ accounts }: { accounts: Accounts }) => ({
  /** The text of the code that is shown at the entrance now. */
  readEntranceCode({ mobile }: { mobile: string }) {
    const [{ staff }] = accounts.find(mobile).posts
    return entranceCode(staff.shopId ?? 0, Date.now())
  },

  /** The mobile and name of the employee's newest colleague, who has no shifts and has never checked in. */
  findNewcomer({ mobile }: { mobile: string }) {
    const [{ salon, staff }] = accounts.find(mobile).posts
    const newcomer = salon.staff.where(({ shopId }) => shopId === staff.shopId).at(-1)!
    return { mobile: newcomer.mobile, name: newcomer.name }
  },
})
