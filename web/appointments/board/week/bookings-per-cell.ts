import { ref } from 'vue'
import { number } from '@/core/request/shape'
import { storedValue } from '@/core/stored-value'

const usual = 4
const stored = storedValue('QYR_RESERVATION_BORAD_WEEK_SETTING', number)

export const choices = Array.from({ length: 9 }, (_, index) => index + 2)

/** `limit` is the number of bookings that a cell of the week shows before it is expanded. */
export function useBookingsPerCell() {
  const limit = ref(stored.read() || usual)
  function setLimit(count: number) {
    limit.value = count
    stored.write(count)
  }
  return { limit, setLimit }
}
