import { computed, ref, watch } from 'vue'
import { getBillDetail } from '@/core/calls/bills'
import { getLogReminders, queryServiceLogBills } from '@/core/calls/service-logs'
import { formatTime } from '@/core/format/dates'
import type { Customer } from '@/core/records/customer'
import type { ServiceBill, ServiceLog } from '@/core/records/service-log'
import { contentOf } from '@/core/request/content-of'
import type { ParamsOf } from '@/core/router/pages'
import { message, metadata } from '@/core/services'
import type { YesNo } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { useRows } from '@/kit/requests/use-rows'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import { usePageOpen } from '@/runtime/page'
import type { LogSubject } from '../editor/subject'
import { maxDays } from '../staff-period'

/** Returns the customer of a bill. In some responses, the customer's id is called `customerId`. */
const customerOfBill = ({ customer }: ServiceBill): Customer => {
  const { customerId, ...known } = (customer ?? {}) as Customer & { customerId?: number }
  return { ...known, id: known.id ?? customerId ?? 0, name: known.name ?? '' }
}

export const toSubject = (bill: ServiceBill): LogSubject => ({ customer: customerOfBill(bill), bill })

function toLog(bill: ServiceBill): ServiceLog {
  const { billId, billNo, billUserId, serviceTime, property, serviceUser, log } = bill
  const customer = customerOfBill(bill)
  return { ...log!, billId, billNo, billUserId, serviceTime, property, serviceUser, customer, customerId: customer.id }
}

/** Loads the visits of employees in a period, with and without a service log. */
export function useLogFill({ defaultOpt_, startTime_, endTime_ }: Partial<ParamsOf<'logFill'>>) {
  const isPageOpen = usePageOpen()
  /** Numbers of visits without and with a service log. They are 0 until they have loaded, and the page doesn't show a 0. */
  const counts = ref({ waiting: 0, written: 0 })
  const [shop] = defaultOpt_?.shop ?? []
  const shopId = shop?.id ?? null
  const staff = (defaultOpt_?.user ?? []).flatMap(({ id, userId }) => id ?? userId ?? [])

  function reloadRange() {
    counts.value = { waiting: 0, written: 0 }
    void reload()
  }
  const range = useDateRange(reloadRange, { presetsApply: true, maxDays, defaultRange: today => [today, today] })
  if (startTime_) range.setRange(startTime_, endTime_)

  /** Creates the list of bills with ("Y") or without ("N") a service log. */
  const useBills = (isFill: YesNo) =>
    useRows(
      async page => {
        const period = [range.startTime.value, range.endTime.value].join()
        const reply = await queryServiceLogBills({
          shopId,
          userIds: staff.length ? staff : [metadata.getMuser().id!],
          startTime: range.startTime.value,
          endTime: range.endTime.value,
          isFill,
          ...page,
        })
        const { list = [], unFillCount = 0, fillCount = 0 } = reply.content ?? {}
        const isCurrent = period === [range.startTime.value, range.endTime.value].join()
        if (reply.content && isCurrent) counts.value = { waiting: unFillCount, written: fillCount }
        return { ...reply, content: list }
      },
      { pageSize: 10, waits: true, of: ['log', 'customer'], shops: () => shopId },
    )

  const waiting = useBills('N')
  const written = useBills('Y')
  const showsWritten = ref(false)
  const shown = () => (showsWritten.value ? written : waiting)
  const reload = () => shown().load()
  watch(showsWritten, reload)

  const logs = computed(() => written.rows.value.flatMap(bill => (bill.log ? toLog(bill) : [])))
  /** Keeps the rendered logs up to date, as `keepFresh` of `useRows` does with rows. Call it whenever other logs are rendered. */
  const keepLogsFresh = (rendered: ServiceLog[]) =>
    written.keepFresh(written.rows.value.filter(({ billId }) => rendered.some(log => log.billId === billId)))

  const { save: remind } = useSave((bill: ServiceBill) => {
    const { billId, serviceTime, serviceUser } = bill
    const day = formatTime(serviceTime)
    const { id: userId, no: userNo } = serviceUser!
    return whileSaving(
      getLogReminders({ userId, userNo, shopId: shopId ?? undefined, customerId: customerOfBill(bill).id, serviceTime: day, billId }),
    )
  })

  /**
   * Searches the list of missing logs for a bill, and loads more pages if necessary. If the list doesn't contain the bill, shows that the
   * bill was deleted, or opens the list of written logs.
   */
  async function findBill(billId: number) {
    const isWanted = (bill: ServiceBill) => bill.billId === Number(billId)
    await waiting.load()
    while (!waiting.rows.value.some(isWanted) && waiting.state.value === 'more') await waiting.loadMore()
    const bill = waiting.rows.value.find(isWanted)
    if (bill || waiting.failure.value || !isPageOpen()) return bill
    const detail = await showFailure(getBillDetail({ id: billId, type: 'BILL' }).then(contentOf))
    if (!isPageOpen()) return undefined
    if (detail?.status === 'HISTORY' || detail?.status === 'CANCEL') message.error('该单据已删除')
    else if (detail) showsWritten.value = true
  }

  return { range, counts, waiting, written, logs, keepLogsFresh, showsWritten, reload, findBill, shopId, remind }
}
