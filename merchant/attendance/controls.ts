import type { Accounts } from '../sign-in/accounts'
import { createEntranceCode } from './entrance-code'

export const createAttendanceControls = ({ accounts }: { accounts: Accounts }) => ({
  readEntranceCode({ mobile }: { mobile: string }) {
    const [{ staff }] = accounts.find(mobile).posts
    return createEntranceCode(staff.shopId ?? 0, Date.now())
  },

  /**
   * Deletes all shifts and check-ins of the employee's newest colleague, as if the colleague had just been hired. Returns the
   * colleague's mobile number and name.
   */
  createNewcomer({ mobile }: { mobile: string }) {
    const [{ salon, staff }] = accounts.find(mobile).posts
    const newcomer = salon.staff.where(({ shopId }) => shopId === staff.shopId).at(-1)!
    salon.workDays = salon.workDays.filter(({ userId }) => userId !== newcomer.id)
    return { mobile: newcomer.mobile, name: newcomer.name }
  },
})
