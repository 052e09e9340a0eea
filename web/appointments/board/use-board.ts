import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { getBookingPanel } from '@/core/calls/bookings'
import { getNow } from '@/core/format/clock'
import { dayStart } from '@/core/format/dates'
import { can } from '@/core/metadata/permissions'
import { isAdviser, isBeautician } from '@/core/metadata/roles'
import { useModel } from '@/core/metadata/use-model'
import type { Booking } from '@/core/records/booking'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { today } from '@/core/new-day'
import { message, metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { onPageShow } from '@/runtime/page'
import { getStatusColors } from '@/salon/booking/status'
import { shopsFor } from '@/salon/shop-bar/start-selection'
import { withoutShopText } from '@/salon/shop-bar/use-without-shop'
import { queryOfDay, useDayBook, type StaffFilter } from '../day-book'
import { loadShopSettings } from '../shop-settings'
import { getBoardStaff } from './board-staff'
import { buildDay } from './day/day-board'

const second = 1000
const halfHour = 1800 * second

/** Five minutes, but at most until ten seconds after the next half hour, because bookings start and expire at each half hour. */
const timeUntilReload = (now: EpochMs) => Math.min(300 * second, halfHour - ((now - 10 * second) % halfHour))

/** Loads the data of the booking board. Starts with the shop `shopId` if the user can see it, and with the day of `time` or today. */
export function useBoard({ shopId: firstShop, time }: { shopId?: Id; time?: EpochMs }) {
  const me = shallowRef<SignedInUser>({})
  const now = ref(getNow())
  const day = ref(dayStart(time ?? now.value))
  const shopId = ref<Id>()

  const shop = useLatest(async (id: Id) => {
    const [settings, { user = [] }, [panel]] = await Promise.all([
      loadShopSettings(id),
      metadata.get(['user']),
      getBookingPanel({ shopId: id })
        .then(contentOf)
        .then(
          panels => panels ?? [],
          () => [],
        ),
    ])
    return { id, settings, users: user, colors: getStatusColors(panel) }
  })
  const book = useDayBook(() => ({ isShopAllUsers: can('seeAllStaffOnBoard') ? 'Y' : undefined }))

  const staff = computed(() => {
    return (
      shop.answer.value
      && getBoardStaff(shop.answer.value.users, shop.answer.value.id, me.value, {
        canSeeAllStaff: can('seeAllStaffOnBoard'),
        canOpenOthers: can('openBookingsOfOthers'),
        canBookForAll: can('bookForAllStaff'),
      })
    )
  })
  const staffFilter = computed((): StaffFilter => {
    const { managerRole, id } = me.value
    if (!staff.value || staff.value.seesOthers) return {}
    if (isBeautician(managerRole)) return { userId: id }
    return isAdviser(managerRole) ? { userNos: staff.value.shown.map(({ no }) => no).join() || undefined } : {}
  })

  /** The moved entry as it was sent to the server. The board shows it until the bookings have been reloaded. */
  const movedEntry = shallowRef<Booking>()
  watch(book.isLoadingBookings, isLoading => {
    if (!isLoading) movedEntry.value = undefined
  })
  const board = computed(() => {
    if (!shop.answer.value || !staff.value) return undefined
    const { bookings = [], attendance = [], holidays = [] } = book.book.value ?? {}
    const shown = bookings.map(each => (each.id === movedEntry.value?.id ? movedEntry.value : each))
    const { hours } = shop.answer.value.settings
    return buildDay({ day: day.value, hours, staff: staff.value, book: { bookings: shown, attendance, holidays } })
  })

  const query = () => ({ ...queryOfDay(shopId.value!, day.value), ...staffFilter.value })
  let timer = 0
  let isClosed = false
  function scheduleReload() {
    clearTimeout(timer)
    if (!isClosed) timer = window.setTimeout(() => void book.load(query()).then(scheduleReload), timeUntilReload(getNow()))
  }
  async function loadBookings() {
    clearTimeout(timer)
    if (staff.value) await book.load(query())
    scheduleReload()
  }

  async function loadShop() {
    book.clear()
    if (await shop.load(shopId.value!)) await loadBookings()
  }
  watch(shopId, loadShop)
  watch(day, loadBookings)

  /** Updates the current time. At midnight, a board that shows the current day changes to the new day. */
  function updateTime() {
    const wasToday = day.value === dayStart(now.value)
    now.value = getNow()
    if (wasToday) day.value = dayStart(now.value)
  }
  const clock = setInterval(updateTime, 10 * second)
  onPageShow(updateTime)
  watch(today, updateTime)
  onScopeDispose(() => {
    isClosed = true
    clearInterval(clock)
    clearTimeout(timer)
  })

  const shops = computed(() => shopsFor(useModel('shop').value, metadata.getShopAssigned()))
  const start = useLatest(async () => {
    const [user] = await Promise.all([metadata.getUser(), metadata.get(['shop'])])
    me.value = user ?? {}
    shopId.value = me.value.shopId || (shops.value.find(({ id }) => id === firstShop) ?? shops.value[0])?.id
    if (!shopId.value) throw { message: withoutShopText }
    return true
  })
  void start.load()

  /** The error that replaces the board. If only a reload fails, the old board stays visible. */
  const failure = computed(() => start.failure.value || shop.failure.value || (book.book.value ? '' : book.failure.value))
  watch(book.failure, text => text && !failure.value && message.error(text))
  /** Repeats whichever step has failed: loading the user, the shop or its bookings. */
  const retry = () => (!start.answer.value ? start.load() : shop.answer.value ? loadBookings() : loadShop())

  return {
    me,
    now,
    day,
    shopId,
    shops,
    shop: shop.answer,
    staff,
    board,
    bookings: computed(() => book.book.value?.bookings ?? []),
    holidays: computed(() => book.book.value?.holidays ?? []),
    isKnown: computed(() => !!book.book.value),
    failure,
    retry,
    movedEntry,
  }
}
