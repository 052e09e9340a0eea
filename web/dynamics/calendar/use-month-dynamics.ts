import { computed, ref, watch } from 'vue'
import { dayOf } from '@/kit/date-picker/calendar'
import { getDailyActions } from '../calls/dynamics'
import { getNow } from '@/core/format/clock'
import { dayEnd, periodOf } from '@/core/format/dates'
import { monthOf, monthPeriod, monthText, type Month } from '@/core/format/month'
import type { CustomerAction } from '@/core/records/action'
import type { CustomerDetail } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useDayChanges } from '../day-records/day-changes'
import { markOf } from '../day-records/mark'
import { calendarRankingState, calendarState, sortActions } from '../day-records/states'
import { refusals, useDayPanel } from '../day-records/use-day-panel'

/**
 * Loads a customer's to-dos, visits, purchases and bookings of a month. `days` contains them by day, such as "2026/03/18", the most urgent
 * ones first. `now` is the server's time, and `today` the period of its day.
 */
async function loadMonth(customerId: Id, shopId: Id | undefined, month: Month) {
  const { start: startTime, end: endTime } = monthPeriod(month)
  const reply = await getDailyActions({ customerIds: customerId, shopIds: shopId, startTime, endTime })
  const now = reply.timestamp ?? getNow()
  const today = periodOf('day', now)
  const days = new Map<string, CustomerAction[]>()
  const actions = contentOf(reply)[0]?.actions ?? []
  // Actions without times belong to no day. The month must not look empty because of that.
  if (actions.length && actions.every(({ actionTime }) => !actionTime)) throw reply
  for (const action of actions) {
    const day = dayOf(action.actionTime)
    days.set(day, [...(days.get(day) ?? []), action])
  }
  for (const [day, actions] of days) days.set(day, sortActions(actions, calendarRankingState, today))
  return { now, today, days }
}

/**
 * Loads a customer's to-dos, visits, purchases and bookings of a month. Starts with the current month and today. Changing `month` loads
 * another one.
 */
export function useMonthDynamics(customer: () => CustomerDetail) {
  const findToday = () => dayOf(getNow())
  const day = ref(findToday())
  const month = ref(monthOf(day.value))
  const { answer, failure, loading, load } = useLatest(loadMonth, {
    of: ['action', 'bill', 'booking', 'review'],
    shops: (_, shopId) => shopId,
  })
  const reload = () => load(customer().id, customer().shopId, month.value)
  watch([() => customer().id, month], reload, { immediate: true })

  function showMonth(shown: Month) {
    month.value = shown
    const today = findToday()
    const isCurrent = monthText(shown) === today.slice(0, 7)
    day.value = isCurrent ? today : `${monthText(shown)}/01`
  }

  const actionsOf = (wanted: string) => answer.value?.days.get(wanted) ?? []
  const { isOpen, panel, open } = useDayPanel((_, wanted) => actionsOf(wanted))

  function add() {
    if (dayEnd(day.value) < getNow()) return message.error(refusals.past)
    if (customer().isInvalid === 'Y') return message.error(refusals.invalidCustomer)
    open(customer(), day.value, [])
  }

  return {
    month: computed({ get: () => month.value, set: showMonth }),
    /**
     * The first month that can be shown: the one in which the customer was registered, if known. `createTs` isn't used instead,
     * because imported customers have older records.
     */
    firstMonth: computed(() => {
      const { registerDate } = customer()
      return registerDate ? monthOf(registerDate) : undefined
    }),
    day,
    now: computed(() => answer.value?.now ?? getNow()),
    /** The actions of the chosen day, the most urgent ones first. */
    actions: computed(() => answer.value && actionsOf(day.value)),
    marks: computed(
      () =>
        new Map(
          [...(answer.value?.days ?? [])].map(([wanted, [first, ...others]]) => [
            wanted,
            { ...markOf(first!, calendarState(first!, answer.value!.today)), count: others.length + 1 },
          ]),
        ),
    ),
    changes: useDayChanges(
      () => answer.value,
      ({ days }) => days,
      () => isOpen.value,
    ),
    failure,
    loading,
    reload,
    isOpen,
    panel,
    add,
    openAction: (action: CustomerAction) =>
      open(customer(), day.value, [action, ...actionsOf(day.value).filter(({ id }) => id !== action.id)]),
  }
}

export type MonthDynamics = ReturnType<typeof useMonthDynamics>
