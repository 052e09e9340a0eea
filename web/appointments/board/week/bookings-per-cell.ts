import { ref } from 'vue'
import { db } from '@/core/services'

const usual = 4
const storageKey = 'QYR_RESERVATION_BORAD_WEEK_SETTING'

/** The numbers that the user can choose: 2 to 10. */
export const choices = Array.from({ length: 9 }, (_, index) => index + 2)

/**
 * Returns how many bookings a cell of the week shows before it is expanded (`limit`), and a function that changes this number and stores it
 * on the phone.
 */
export function useBookingsPerCell() {
  const limit = ref(Number(db.getItem(storageKey)) || usual)
  /** Sets how many bookings a cell shows, and stores this number on the phone. */
  function setLimit(count: number) {
    limit.value = count
    db.setItem(storageKey, count)
  }
  return { limit, setLimit }
}
