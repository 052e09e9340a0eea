import { computed, ref, shallowRef, watch } from 'vue'
import { getBillDetail } from '@/core/calls/bills'
import { getLogReminders, queryServiceLogBills } from '@/core/calls/service-logs'
import { formatTime, readTime } from '@/core/format/dates'
import type { Customer } from '@/core/records/customer'
import type { ServiceBill, ServiceLog } from '@/core/records/service-log'
import { contentOf } from '@/core/request/content-of'
import type { ParamsOf } from '@/core/router/pages'
import { message, metadata } from '@/core/services'
import type { YesNo } from '@/core/wire'
import { showFailure } from '@/kit/cures/show-failure'
import { useRows } from '@/kit/cures/use-rows'
import { useSave } from '@/kit/cures/use-save'
import { whileLoading } from '@/kit/cures/while-loading'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import type { LogSubject } from '../editor/subject'

/** A bill's customer goes by either name of her id. */
const customerOf = ({ customer }: ServiceBill): Customer => {
  const { customerId, ...known } = (customer ?? {}) as Customer & { customerId?: number }
  return { ...known, id: known.id ?? customerId ?? 0, name: known.name ?? '' }
}

export const subjectOf = (bill: ServiceBill): LogSubject => ({ customer: customerOf(bill), bill })

/** A log with what only its bill says. */
function logOf(bill: ServiceBill): ServiceLog {
  const { billId, billNo, billUserId, serviceTime, property, serviceUser, log } = bill
  const customer = customerOf(bill)
  return { ...log!, billId, billNo, billUserId, serviceTime, property, serviceUser, customer, customerId: customer.id }
}

/** Whose visits of which days are written about, and which aren't. */
export function useLogFill({ defaultOpt_, startTime_, endTime_ }: Partial<ParamsOf<'logFill'>>) {
  /** 0 while nobody knows: it isn't shown. */
  const counts = ref({ waiting: 0, written: 0 })
  const [shop] = defaultOpt_?.shop ?? []
  const shopId = shop?.id ?? null
  const staff = (defaultOpt_?.user ?? []).flatMap(({ id, userId }) => id ?? userId ?? [])

  const range = useDateRange(() => {
    counts.value = { waiting: 0, written: 0 }
    void reload()
  }, { presetsApply: true, maxDays: 30 })
  const first = readTime(startTime_) ?? Date.now()
  range.choose(first, readTime(endTime_) ?? first)

  const bills = (isFill: YesNo) => useRows(async page => {
    const asked = [range.startTime.value, range.endTime.value].join()
    const reply = await queryServiceLogBills({
      shopId,
      userIds: staff.length ? staff : [metadata.getMuser().id!],
      startTime: range.startTime.value,
      endTime: range.endTime.value,
      isFill,
      ...page,
    })
    const { list = [], unFillCount = 0, fillCount = 0 } = reply.content ?? {}
    const isWanted = asked === [range.startTime.value, range.endTime.value].join()
    if (reply.content && isWanted) counts.value = { waiting: unFillCount, written: fillCount }
    return { ...reply, content: list }
  }, { pageSize: 10, waits: true, of: ['log', 'customer'] })

  const waiting = bills('N')
  const written = bills('Y')
  const showsWritten = ref(false)
  const shown = () => (showsWritten.value ? written : waiting)
  const reload = () => shown().reload()
  watch(showsWritten, reload)

  const logs = computed({
    get: () => written.rows.value.flatMap(bill => (bill.log ? logOf(bill) : [])),
    set(now) {
      written.rows.value = written.rows.value.map(bill => ({ ...bill, log: now.find(({ id }) => id === bill.log?.id) }))
    },
  })

  const { save: send } = useSave((bill: ServiceBill) => {
    const { billId, serviceTime, serviceUser } = bill
    const day = formatTime(serviceTime)
    const { id: userId, no: userNo } = serviceUser!
    return whileLoading(getLogReminders({ userId, userNo, shopId: shopId ?? 0, customerId: customerOf(bill).id, serviceTime: day, billId }))
  })

  /** The bill she was sent here for, however far down it stands; nothing when it is written about or no longer counts. */
  async function findBill(billId: number) {
    const isWanted = (bill: ServiceBill) => bill.billId === Number(billId)
    await waiting.reload()
    while (!waiting.rows.value.some(isWanted) && waiting.state.value === 'more') await waiting.loadMore()
    const bill = waiting.rows.value.find(isWanted)
    if (bill || waiting.failure.value) return bill
    const detail = await showFailure(getBillDetail({ id: billId, type: 'BILL' }).then(contentOf))
    if (detail?.status === 'HISTORY' || detail?.status === 'CANCEL') message.showToast({ title: '该单据已删除' })
    else showsWritten.value = true
  }

  return {
    range, counts, waiting, written, logs, showsWritten, reload, findBill,
    shopId: shallowRef(shopId),
    async remind(bill: ServiceBill) {
      if (await send(bill)) bill.isRemindLog = 'Y'
    },
  }
}
