import { getCustomerDetail } from '@/core/calls/customers'
import { getPlannedCustomers, savePlanLine, type PlanKey } from '../calls/phase-plans'
import { getNow } from '@/core/format/clock'
import { copyOf } from '@/core/format/values'
import type { Customer } from '@/core/records/customer'
import type { PlanItem, PlanLine } from '../records/phase-plan'
import { contentOf } from '@/core/request/content-of'
import { message } from '@/core/services'
import type { Fen } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { getCardBalance, remainingRights, totalOf } from './plan-items'

interface LineDraft {
  customerTimesKpi: number
  cashKpi?: Fen | null
  serviceKpi?: Fen | null
  ext: PlanItem[]
  serviceExt: PlanItem[]
  purpose: string
  helper: string
  remark: string
}

interface Subject {
  customer: Customer
  planKey: PlanKey
  line: () => PlanLine | undefined
  phases: () => readonly string[]
  onSaved: () => unknown
  close: () => unknown
}

const toDraft = (line?: PlanLine): LineDraft => ({
  customerTimesKpi: line?.customerTimesKpi?.target ?? 0,
  cashKpi: line?.cashKpi?.target || undefined,
  serviceKpi: line?.serviceKpi?.target || undefined,
  ext: copyOf(line?.ext ?? []),
  serviceExt: copyOf(line?.serviceExt ?? []),
  purpose: line?.purpose ?? '',
  helper: line?.helper ?? '',
  remark: line?.remark ?? '',
})

/** The form for a customer's part of a monthly plan, and the customer's assets. `loadAssets` has to be called to load them. */
export function useCustomerPlan({ customer, planKey, line, phases, onSaved, close }: Subject) {
  const { shopId, userId, year, month } = planKey
  const form = useForm<LineDraft, Awaited<ReturnType<typeof savePlanLine>>>({
    start: () => toDraft(line()),
    async latest() {
      const saved = contentOf(await getPlannedCustomers({ shopId, userId, year, month })).find(
        ({ customerId }) => customerId === customer.id,
      )
      return toDraft(saved ?? line())
    },
    send: ({ customerTimesKpi, cashKpi, serviceKpi, ...texts }) =>
      savePlanLine({
        ...planKey,
        type: 'SECOND',
        customer,
        customerId: customer.id,
        viTags: [...phases()],
        kpi: { customerTimesKpi, cashKpi: cashKpi ?? 0, serviceKpi: serviceKpi ?? 0 },
        ...texts,
      }),
    onSaved() {
      message.showToast({ title: '保存成功!', icon: 'success' })
      onSaved()
    },
    close,
  })

  /** Replaces the items to sell (`ext`) or to use (`serviceExt`), and sets the corresponding target to their total. */
  function setItems(list: 'ext' | 'serviceExt', items: PlanItem[]) {
    form.draft.value[list] = items
    form.draft.value[list === 'ext' ? 'cashKpi' : 'serviceKpi'] = totalOf(items)
  }

  const {
    answer: assets,
    failure,
    load,
  } = useLatest(
    async () => {
      const reply = await getCustomerDetail({ id: customer.id, statusList: 'NORMAL,DELETE_CUSTOMER' })
      const { cards, propertys, lastServiceTime, lastConsumeTime } = contentOf(reply)
      const now = reply.timestamp ?? getNow()
      return {
        lastServiceTime,
        lastConsumeTime,
        balance: getCardBalance(cards ?? [], now),
        rights: remainingRights(propertys ?? [], now),
      }
    },
    { of: ['customer', 'asset'] },
  )

  return { ...form, setItems, assets, failure, loadAssets: load }
}
