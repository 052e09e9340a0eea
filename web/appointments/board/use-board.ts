import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { getBookingPanel } from '@/core/calls/bookings'
import { dayStart } from '@/core/format/dates'
import { can } from '@/core/metadata/permissions'
import { isAdviser, isBeautician } from '@/core/metadata/roles'
import { useModel } from '@/core/metadata/use-model'
import type { Booking } from '@/core/records/booking'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { onPageShow } from '@/runtime/page'
import { statusColors } from '@/salon/booking/status'
import { shopsFor } from '@/salon/shop-bar/start-selection'
import { readDayBook, type Whose } from '../day-book'
import { readShopSettings } from '../shop-settings'
import { boardStaff } from './board-staff'
import { buildDay } from './day/day-board'

const second = 1000
const half = 1800 * second

/** Bookings begin and expire with the half hours; in between others may have changed something. */
const untilReload = (now: EpochMs) => Math.min(300 * second, half - (now % half) + 10 * second)

/** The board of a shop for one day, as far as the user may see it. It stays up to date. */
export function useBoard({ shopId: firstShop, time }: { shopId?: Id; time?: EpochMs }) {
  const me = shallowRef<SignedInUser>({})
  const now = ref(metadata.getTs())
  const day = ref(dayStart(time ?? now.value))
  const shopId = ref<Id>()

  const shop = useLatest(async (id: Id) => {
    const [settings, { user = [] }, [panel]] = await Promise.all([
      readShopSettings(id),
      metadata.get(['user']),
      getBookingPanel({ shopId: id }).then(contentOf).then(panels => panels ?? [], () => []),
    ])
    return { id, settings, users: user, colors: statusColors(panel) }
  })
  const book = useLatest(readDayBook, { of: ['booking', 'shift'] })

  const staff = computed(() => {
    return shop.answer.value && boardStaff(shop.answer.value.users, shop.answer.value.id, me.value, {
      seesAll: can('seeAllStaffOnBoard'), viewsOthers: can('openBookingsOfOthers'), booksAll: can('bookForAllStaff'),
    })
  })
  /** Users who may only see some employees load only the bookings of these. */
  const whose = computed((): Whose => {
    const { managerRole, id } = me.value
    if (!staff.value || staff.value.seesOthers) return {}
    if (isBeautician(managerRole)) return { userId: id }
    return isAdviser(managerRole) ? { userNos: staff.value.shown.map(({ no }) => no).join() } : {}
  })

  /** An entry as it has been sent to the server, until the book has it so. */
  const sent = shallowRef<Booking>()
  watch(book.loading, isLoading => isLoading || (sent.value = undefined))
  const board = computed(() => {
    if (!shop.answer.value || !staff.value) return undefined
    const { bookings = [], attendance = [], holidays = [] } = book.answer.value ?? {}
    const shown = bookings.map(each => (each.id === sent.value?.id ? sent.value : each))
    const { hours } = shop.answer.value.settings
    return buildDay({ day: day.value, hours, staff: staff.value, book: { bookings: shown, attendance, holidays } })
  })

  async function load() {
    clearTimeout(reload)
    if (staff.value) await book.load(shopId.value!, day.value, whose.value)
    clearTimeout(reload)
    if (!isLeft) reload = window.setTimeout(load, untilReload(Date.now()))
  }
  let reload = 0
  let isLeft = false

  async function enterShop() {
    // What the shop before has booked doesn't stand under this one's name.
    book.clear()
    if (await shop.load(shopId.value!)) await load()
  }
  watch(shopId, enterShop)
  watch(day, load)

  function tick() {
    const wasToday = day.value === dayStart(now.value)
    now.value = metadata.getTs()
    // At midnight, the board of today changes to the new day.
    if (wasToday) day.value = dayStart(now.value)
  }
  const clock = setInterval(tick, 10 * second)
  onPageShow(tick)
  onScopeDispose(() => {
    isLeft = true
    clearInterval(clock)
    clearTimeout(reload)
  })

  const shops = computed(() => shopsFor(useModel('shop').value, metadata.getShopAssigned()))
  const start = useLatest(async () => {
    const [user] = await Promise.all([metadata.getUser(), metadata.get(['shop'])])
    me.value = user ?? {}
    shopId.value = me.value.shopId || (shops.value.find(({ id }) => id === firstShop) ?? shops.value[0])?.id
    return true
  })
  void start.load()

  /** Why there is nothing to show. Where only the latest news are missing, what was there stays. */
  const failure = computed(() => start.failure.value || shop.failure.value || (book.answer.value ? '' : book.failure.value))
  watch(book.failure, text => text && !failure.value && message.error(text))
  const retry = () => (!start.answer.value ? start.load() : shop.answer.value ? load() : enterShop())

  return {
    me,
    now,
    day,
    shopId,
    shops,
    shop: shop.answer,
    staff,
    board,
    bookings: computed(() => book.answer.value?.bookings ?? []),
    isKnown: computed(() => !!book.answer.value),
    failure,
    retry,
    sent,
  }
}
