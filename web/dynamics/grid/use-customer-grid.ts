import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { getNow } from '@/core/format/clock'
import type { Period } from '@/core/format/dates'
import type { CustomerSearch } from '@/core/records/customer-lists'
import { db } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import {
  toCustomerScope,
  sorts,
  useMemberListActions,
  useMemberListState,
  type ListRequest,
  type CustomerSort,
  type QuickChoice,
} from '@/customers'
import type { Contents } from '../day-records/contents'
import { useDayChanges } from '../day-records/day-changes'
import { useDayPanel } from '../day-records/use-day-panel'
import { gridViews, keyOf, longestPeriod, periodColumns, startPeriod } from './columns'
import { loadRows, sortDay } from './rows'

const viewKey = 'DYNAMICSTATE'

function readStoredView(): Contents {
  const stored = db.getItem(viewKey)
  return gridViews.find(each => String(each.stored) === String(stored))?.contents ?? 'actions'
}

/** Returns the key of a customer's day or month in the map of recent changes. */
export const customerDay = (customerId: number, key: string) => `${customerId} ${key}`

/**
 * Loads customers with their days or months, page by page. `first` determines which customers are shown at first. `keep` is called with
 * each later request, so that the page can store it for a reload.
 */
export function useCustomerGrid(first: ListRequest, keep: (request: ListRequest) => void) {
  const state = useMemberListState(first.defaultOpt)
  const request = shallowRef(first)
  const sort = shallowRef<CustomerSort | undefined>(sorts[first.sort ?? -1])
  const contents = ref(readStoredView())
  const period = shallowRef(startPeriod(contents.value, getNow()))
  const range = useDateRange(() => showPeriod({ start: range.startTime.value, end: range.endTime.value }), {
    maxDays: longestPeriod,
    presets: ['lastMonth', 'thisMonth', 'nextMonth'],
  })
  range.setRange(period.value.start, period.value.end)

  const search = computed((): CustomerSearch => {
    const { userInfo, search } = request.value
    if (userInfo) return { customerIds: [userInfo.id], shopIds: [userInfo.shopId ?? state.shopId.value!] }
    return { ...(state.choice.value && toCustomerScope(state.choice.value)), ...search, ...sort.value?.search }
  })

  const paging = reactive({ current: 1, pageSize: 20, total: 0 })
  /** Number of searches so far. When it changes, `useLatest` immediately removes the rows of the previous search. */
  let searches = 0
  const { answer, failure, loading, load } = useLatest(
    async (now: Contents, { start, end }: Period, pageNum: number, _search: number) => {
      await state.start()
      return loadRows(now, { ...search.value, startTime: start, endTime: end, pageNum, pageSize: paging.pageSize })
    },
    { of: ['action', 'bill', 'booking', 'customer', 'review'], shops: () => search.value.shopIds },
  )
  watch(answer, now => {
    if (now) paging.total = now.total
  })

  const reload = () => load(contents.value, period.value, paging.current, searches)
  void reload()

  const rows = computed(() => answer.value?.rows ?? [])
  const actions = useMemberListActions(
    state,
    computed(() => rows.value.map(({ customer }) => customer)),
    () => paging.total,
  )

  /** Shows the first page of the requested customers. An empty request stands for all customers of the chosen shop and employees. */
  function show(requested: ListRequest, order?: CustomerSort) {
    request.value = requested
    sort.value = order
    const { userInfo, search, name } = requested
    keep({ userInfo, search, name, defaultOpt: state.choice.value, sort: order && sorts.indexOf(order) })
    paging.current = 1
    searches++
    return reload()
  }

  function showPeriod(chosen: Period) {
    period.value = chosen
    return reload()
  }

  function actionsOf(customerId: Id, day: string) {
    const cell = rows.value.find(({ id }) => id === customerId)?.cells[day]
    return cell && 'actions' in cell ? sortDay(cell) : []
  }
  const dayPanel = useDayPanel(actionsOf)

  const changes = useDayChanges(
    () => answer.value,
    ({ rows }) =>
      new Map(
        rows.flatMap(({ id, cells }) =>
          Object.entries(cells).map(([key, cell]) => [customerDay(id, key), 'actions' in cell ? cell.actions : []] as const),
        ),
      ),
    () => dayPanel.isOpen.value,
  )

  return {
    state,
    actions,
    sort,
    contents,
    range,
    rows,
    paging,
    failure,
    loading,
    reload,
    search,
    changes,
    actionsOf,
    dayPanel,
    /** Describes which customers are shown, such as the name of a search. Empty if they are those of the chosen shop and employees. */
    name: computed(() => request.value.name),
    showsInvalid: computed(() => request.value.search?.invalidCustomer === 'Y'),
    now: computed(() => answer.value?.now ?? getNow()),
    columns: computed(() => periodColumns(contents.value, period.value)),
    currentKey: computed(() => keyOf(contents.value, answer.value?.now ?? getNow())),
    show: (requested: ListRequest) => show(requested),
    choose(choice: QuickChoice) {
      actions.clear()
      state.choose(choice)
      return show({})
    },
    /** Shows all customers of the shop in this order. Ends a search, and removes the choice of employees. */
    sortBy(order: CustomerSort) {
      if (state.choice.value) state.choice.value = { ...state.choice.value, department: [], user: [] }
      return show({}, order)
    },
    showView(view: Contents) {
      actions.stopSelection()
      contents.value = view
      db.setItem(viewKey, gridViews.find(each => each.contents === view)!.stored)
      const { start, end } = startPeriod(view, getNow())
      range.setRange(start, end)
      return showPeriod({ start, end })
    },
    /**
     * Shows another page of customers. Also ends a batch operation, unless it is for a new to-do, because only to-dos can be added for
     * customers of several pages.
     */
    turnTo(page: number) {
      if (actions.batchAction.value !== 'todo') actions.stopSelection()
      paging.current = page
      return reload()
    },
  }
}

export type CustomerGrid = ReturnType<typeof useCustomerGrid>
