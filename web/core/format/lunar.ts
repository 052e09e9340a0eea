/**
 * Lunar dates, solar terms and festivals for the years 1950 to 2060. The browser's own lunar calendar isn't used, because
 * some of its months begin on the wrong day: it has the Spring Festival of 2027 on 7 February, which is a day late.
 */

export interface LunarDay {
  year: number
  month: number
  day: number
  isLeap: boolean
}

export interface CalendarDay {
  solarMonth: number
  solarDate: number
  lunarFestival: string
  /** Solar term ("节气") that begins on this day. */
  jieqi: string
  solarFestival: string
}

const firstYear = 1949
const lastYear = 2060
const dayNumber = (year: number, month: number, day: number) => Date.UTC(year, month - 1, day) / 86_400_000

/**
 * The length of the months of each lunar year from 1949, as five hexadecimal digits per year. The lowest 13 bits are 1
 * for months of 30 days. The bits above are the number of the month that is followed by a leap month.
 */
const years =
  '0f52d0053600aad0b5aa005b200da507d4a00d4a10a9500a97005560cab500ad5006d208ea500ea5'
  + '0064a06c9700a9b0f55a0056a00b690b75200b5200b250964b00a4b114ab002ad0056d0cb6900da9'
  + '00d9209d2500d2515a4d00a56002b60c5b5006d500ea90be9200e9200d2606a5600a57114d60035a'
  + '006d50b6c900749006930952b0052b00a5b0555a0056a0fb5500ba400b490ba9300a950052d08aad'
  + '00ab5135aa005d200da50dd4a00d4a00c950952e0055600ab5055b2006d20cea5007250064b0ac97'
  + '00cab0055a06ad600b691775200b5200b250da4b00a4b004ab0a55b005ad00b6a05b5200d920fd25'
  + '00d2500a550b4ad004b6005b506daa00ec911e9200e9200d260ca5600a57004d6086d50075500749'

/**
 * Returns 1 if a month of a lunar year has 30 days, otherwise 0. `code` is the year's entry in `years`, and `index` the month's position.
 */
const isLong = (code: number, index: number) => (code >> index) & 1
const monthCount = (code: number) => (code >> 13 ? 13 : 12)

/** The entry in `years` of each lunar year, and the day on which the year starts. */
const calendar: { code: number; start: number }[] = []
for (let year = firstYear, start = dayNumber(1949, 1, 29); year <= lastYear; year++) {
  const code = parseInt(years.slice((year - firstYear) * 5, (year - firstYear + 1) * 5), 16)
  calendar.push({ code, start })
  for (let index = 0; index < monthCount(code); index++) start += 29 + isLong(code, index)
}

/** Converts a date to the lunar calendar. `month` starts at 1. Returns `undefined` for years before 1950 and after 2060. */
export function toLunar(year: number, month: number, day: number): LunarDay | undefined {
  const date = dayNumber(year, month, day)
  const newYear = calendar[year - firstYear]
  const lunarYear = newYear && date < newYear.start ? year - 1 : year
  const found = calendar[lunarYear - firstYear]
  if (!found || year <= firstYear) return undefined

  const { code, start } = found
  const leapAfter = code >> 13
  let rest = date - start
  let index = 0
  for (; rest >= 29 + isLong(code, index); index++) rest -= 29 + isLong(code, index)
  const isLeap = leapAfter > 0 && index === leapAfter
  return { year: lunarYear, month: leapAfter && index >= leapAfter ? index : index + 1, day: rest + 1, isLeap }
}

/**
 * The time at which each solar term began in 1948, in hundredths of a day, and by how much it moves each year, in
 * ten-thousandths of a day. The values give the correct day for all supported years.
 */
const terms: [name: string, offset: number, drift: number][] = [
  ['小寒', 578, 2424],
  ['大寒', 2047, 2428],
  ['立春', 424, 2425],
  ['雨水', 1906, 2428],
  ['惊蛰', 600, 2425],
  ['春分', 2105, 2422],
  ['清明', 521, 2424],
  ['谷雨', 2050, 2422],
  ['立夏', 594, 2419],
  ['小满', 2150, 2419],
  ['芒种', 614, 2414],
  ['夏至', 2183, 2414],
  ['小暑', 756, 2418],
  ['大暑', 2329, 2416],
  ['立秋', 799, 2414],
  ['处暑', 2358, 2417],
  ['白露', 807, 2419],
  ['秋分', 2344, 2424],
  ['寒露', 872, 2424],
  ['霜降', 2384, 2424],
  ['立冬', 784, 2424],
  ['小雪', 2273, 2424],
  ['大雪', 752, 2428],
  ['冬至', 2228, 2427],
]

function getSolarTerm(year: number, month: number, day: number) {
  const passed = year - 1948
  // The first four solar terms of a year are before its leap day.
  const leapDays = Math.floor((month < 3 ? passed - 1 : passed) / 4)
  const isTerm = ([, offset, drift]: (typeof terms)[number]) => Math.floor((offset * 100 + drift * passed) / 10_000) - leapDays === day
  return terms.slice(month * 2 - 2, month * 2).find(isTerm)?.[0] ?? ''
}

const lunarFestivals: Record<string, string> = {
  '1-1': '春节',
  '1-15': '元宵节',
  '2-2': '龙抬头',
  '5-5': '端午节',
  '7-7': '七夕节',
  '7-15': '中元节',
  '8-15': '中秋节',
  '9-9': '重阳节',
  '12-8': '腊八节',
  '12-23': '小年',
}

const solarFestivals: Record<string, string> = {
  '1-1': '元旦',
  '2-14': '情人节',
  '3-8': '妇女节',
  '3-12': '植树节',
  '5-1': '劳动节',
  '5-4': '青年节',
  '6-1': '儿童节',
  '7-1': '建党节',
  '8-1': '建军节',
  '9-10': '教师节',
  '10-1': '国庆节',
  '12-24': '平安夜',
  '12-25': '圣诞节',
}

const sundayFestivals: Record<number, [week: number, name: string]> = { 5: [2, '母亲节'], 6: [3, '父亲节'] }

function getSolarFestival(year: number, month: number, day: number) {
  const [week, name] = sundayFestivals[month] ?? []
  const isSunday = new Date(year, month - 1, day).getDay() === 0
  return solarFestivals[`${month}-${day}`] ?? (isSunday && Math.ceil(day / 7) === week ? name! : '')
}

function getLunarFestival(year: number, month: number, day: number) {
  const lunar = toLunar(year, month, day)
  if (!lunar || lunar.isLeap) return ''
  const isLastOfYear = dayNumber(year, month, day) + 1 === calendar[lunar.year + 1 - firstYear]?.start
  return isLastOfYear ? '除夕' : (lunarFestivals[`${lunar.month}-${lunar.day}`] ?? '')
}

/** Returns a day's festivals and solar term. The lunar festival and the solar term are empty before 1950 and after 2060. */
export function getFestivals(year: number | string, month: number | string, day: number | string): CalendarDay {
  const date = [Number(year), Number(month), Number(day)] as const
  const isKnown = date[0] > firstYear && date[0] <= lastYear
  return {
    solarMonth: date[1],
    solarDate: date[2],
    lunarFestival: isKnown ? getLunarFestival(...date) : '',
    jieqi: isKnown ? getSolarTerm(...date) : '',
    solarFestival: getSolarFestival(...date),
  }
}
