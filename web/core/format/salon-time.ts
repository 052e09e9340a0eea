import dayjs, { type Dayjs } from 'dayjs'
import type { EpochMs } from '../wire'

const hour = 3_600_000

/** Since this time, China's clocks have always been 8 hours ahead of UTC. Earlier dates, such as birthdays, can be in summer time. */
const summerTimesEnd = Date.UTC(1992, 0)

/** Returns the difference between the time in the salons, which are all in China, and UTC in milliseconds. */
function offsetAt(time: EpochMs) {
  if (!(time < summerTimesEnd)) return 8 * hour
  const format = new Intl.DateTimeFormat('en', { timeZone: 'Asia/Shanghai', hour: 'numeric', hourCycle: 'h23' })
  return ((Number(format.format(time)) - new Date(time).getUTCHours() + 24) % 24) * hour
}

/** Returns a `Date` whose UTC methods return the date and time of day in the salon. Much faster than `dayjs`. */
export const salonDate = (time: EpochMs) => new Date(time + offsetAt(time))

/**
 * Internal fields and methods of a `Dayjs` object that are set or replaced below. The UTC fields of `$d` hold the date and time of day in
 * the salon.
 */
interface Internals {
  $d: Date
  $y: number
  $M: number
  $D: number
  $W: number
  $H: number
  $m: number
  $s: number
  $ms: number
  parse(options: { date?: unknown; utc?: boolean }): void
  init(): void
  valueOf(): EpochMs
}

/**
 * Makes `dayjs` calculate in the salon's time zone. Otherwise employees who are abroad would see bookings at another hour.
 * The time zones that the library supports itself take too long for lists.
 */
dayjs.extend((_, { prototype }) => {
  const { parse } = prototype as unknown as Internals
  const replaced: Partial<Internals> & ThisType<Internals> & Record<string, unknown> = {
    // Marks the date as UTC. The library then uses the UTC methods of `$d`, and sets `utc` when it copies a date, so that `parse` doesn't
    // convert the copy again.
    $u: true,
    parse(options) {
      const { date, utc } = options
      const hasNoZone = typeof date === 'string' && !/(Z|[+-]\d\d:?\d\d)$/i.test(date)
      parse.call(this, { ...options, utc: true })
      if (utc || hasNoZone) return
      this.$d = salonDate(this.$d.getTime())
      this.init()
    },
    init() {
      const { $d } = this
      this.$y = $d.getUTCFullYear()
      this.$M = $d.getUTCMonth()
      this.$D = $d.getUTCDate()
      this.$W = $d.getUTCDay()
      this.$H = $d.getUTCHours()
      this.$m = $d.getUTCMinutes()
      this.$s = $d.getUTCSeconds()
      this.$ms = $d.getUTCMilliseconds()
    },
    valueOf() {
      const shown = this.$d.getTime()
      return shown - offsetAt(shown - 8 * hour)
    },
    // The library passes "s" when it calculates the start or end of a day, and expects a copy of its internal date `$d` then.
    toDate(kind?: 's') {
      return new Date(kind ? this.$d : this.valueOf())
    },
    toISOString() {
      return new Date(this.valueOf()).toISOString()
    },
    utcOffset() {
      return offsetAt(this.valueOf()) / 60_000
    },
  }
  Object.assign(prototype, replaced)
})

export { dayjs, type Dayjs }
