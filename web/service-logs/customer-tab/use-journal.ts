import { dayjs } from '@/core/format/salon-time'
import { computed, ref, watch } from 'vue'
import { getAnnotationLogs, getLogTemplates, getServiceLogs } from '@/core/calls/service-logs'
import type { Customer } from '@/core/records/customer'
import type { LogTemplate } from '@/core/records/service-log'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useRows } from '@/kit/requests/use-rows'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import { usePageOpen } from '@/runtime/page'
import { visitDay, type JournalOpening } from './opening'

type Template = Pick<LogTemplate, 'code' | 'title'>

/**
 * Loads a customer's service logs of the last two years, or only those that the page was opened for. Calls `openForm` if a notification
 * asks for a log that the user hasn't written yet.
 */
export function useJournal(customer: () => Customer, opened: JournalOpening, openForm: () => unknown) {
  const template = ref<Template>()
  const onlyLog = ref<Id | undefined>(opened.logId)
  const visit = visitDay(opened)
  /** Whether the list shows only the user's own logs about the visit for which a notification asks for a log. */
  const onlyVisit = ref(!!visit && visit === opened.consumeTime)

  const { rows, state, failure, loadMore, refresh, load, keepFresh } = useRows(
    page => {
      const { id: customerId, shopId } = customer()
      const ownLogs = onlyVisit.value && { consumeTime: visit, userIds: metadata.getMuser().id }
      return getServiceLogs({
        ...(onlyLog.value && { logId: onlyLog.value }),
        customerId,
        shopId,
        ...ownLogs,
        logTplCode: template.value?.code,
        startTime: range.startTime.value,
        endTime: range.endTime.value,
        ...page,
      })
    },
    { waits: true, of: 'log', shops: () => customer().shopId },
  )

  /** Removes the initial filter for the logs that the page was opened for. Takes effect when the logs are loaded the next time. */
  function removeInitialFilter() {
    onlyLog.value = undefined
    onlyVisit.value = false
  }
  const range = useDateRange(
    () => {
      removeInitialFilter()
      void load()
    },
    { presetsApply: true, maxDays: 731 },
  )
  const today = dayjs()
  range.setRange(today.subtract(2, 'year'), today)
  const usualStart = range.startTime.value

  const isPageOpen = usePageOpen()
  async function openFormForReminder() {
    if (!visit) return
    const { id: customerId, shopId } = customer()
    const { id: userIds, shopId: ownShop } = metadata.getMuser()
    const reply = await getAnnotationLogs({ consumeTime: visit, userIds, customerId, shopId: ownShop || shopId }).catch(() => undefined)
    if (reply?.code !== 'SUCCESS' || !isPageOpen()) return
    if (reply.count) message.showToast({ title: '您已填写该服务日志，正在为您加载详情...' })
    else openForm()
  }

  const { answer: templates, load: loadTemplates } = useLatest(() => getLogTemplates({ customerId: customer().id }).then(contentOf), {
    of: 'log',
    shops: () => customer().shopId,
  })
  void openFormForReminder().then(load)
  void loadTemplates()
  // Shows all logs again if the last log with the chosen template was deleted.
  watch(templates, found => {
    if (template.value && found && !found.some(({ code }) => code === template.value!.code)) filterByTemplate()
  })

  function filterByTemplate(next?: Template) {
    removeInitialFilter()
    template.value = next
    void load()
  }

  return {
    /** Label for the initial period. It is shorter than the automatic one, which contains two dates with their years. */
    rangeText: computed(() => (range.startTime.value === usualStart ? '近两年' : '')),
    range,
    rows,
    state,
    failure,
    loadMore,
    refresh,
    keepFresh,
    template,
    templates: computed(() => [...new Map(templates.value?.map(each => [each.code, each])).values()]),
    isNarrowed: computed(() => !!onlyLog.value || onlyVisit.value),
    filterByTemplate,
    /** Shows all logs of the chosen template and period, instead of only the log or visit that the page was opened for. */
    showAll: () => filterByTemplate(template.value),
  }
}
