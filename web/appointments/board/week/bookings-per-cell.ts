import { ref } from 'vue'
import { number } from '@/core/request/shape'
import { storedValue } from '@/core/stored-value'

const usual = 4
const stored = storedValue('QYR_RESERVATION_BORAD_WEEK_SETTING', number)

export const choices = Array.from({ length: 9 }, (_, index) => index + 2)

/**
 * Returns how many bookings a cell of the week shows before it is expanded (`limit`), and a function that changes and stores this number.
 */
export function useBookingsPerCell() {
  const limit = ref(stored.read() || usual)
  function setLimit(count: number) {
    limit.value = count
    stored.write(count)
  }
  return { limit, setLimit }
}
