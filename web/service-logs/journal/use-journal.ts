import dayjs from 'dayjs'
import { computed, ref } from 'vue'
import { getAnnotationLogs, getLogTemplates, getServiceLogs } from '@/core/calls/service-logs'
import type { Customer } from '@/core/records/customer'
import type { LogTemplate } from '@/core/records/service-log'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { useRows } from '@/kit/cures/use-rows'
import { useDateRange } from '@/kit/date-picker/use-date-range'
import { visitDay, type JournalOpening } from './opening'

type Template = Pick<LogTemplate, 'code' | 'title'>

/** A customer's logs: of two years, by any template, unless somebody wants to see a certain one. */
export function useJournal(customer: () => Customer, opened: JournalOpening, write: () => unknown) {
  const template = ref<Template>()
  const onlyLog = ref<Id | undefined>(opened.logId)
  const visit = visitDay(opened)
  /** Of a visit she was reminded of, at first only her own logs. */
  const onlyVisit = ref(!!visit && visit === opened.consumeTime)

  const { rows, state, failure, loadMore, refresh, reload, renew } = useRows(page => {
    const { id: customerId, shopId } = customer()
    const hers = onlyVisit.value && { consumeTime: visit, userIds: metadata.getMuser().id }
    return getServiceLogs({
      ...(onlyLog.value && { logId: onlyLog.value }),
      customerId,
      shopId,
      ...hers,
      logTplCode: template.value?.code,
      startTime: range.startTime.value,
      endTime: range.endTime.value,
      ...page,
    })
  }, { waits: true })

  /** Whoever asks for something else is done with what the page before wanted to show. */
  function widen() {
    onlyLog.value = undefined
    onlyVisit.value = false
  }
  const range = useDateRange(() => {
    widen()
    void begin()
  }, { presetsApply: true, maxDays: 731 })
  const today = dayjs()
  range.choose(today.subtract(2, 'year'), today)
  const usualStart = range.startTime.value

  /** Who was sent here to write about a visit does so at once, unless she has. */
  async function checkVisit() {
    if (!visit) return
    const { id: customerId, shopId } = customer()
    const { id: userIds, shopId: ownShop } = metadata.getMuser()
    const reply = await getAnnotationLogs({ consumeTime: visit, userIds, customerId, shopId: ownShop || shopId }).catch(() => undefined)
    if (reply?.code !== 'SUCCESS') return
    if (reply.count) message.showToast({ title: '您已填写该服务日志，正在为您加载详情...' })
    else write()
  }
  async function begin() {
    await checkVisit()
    await reload()
  }

  const { answer: templates, refresh: findTemplates } = useLatest(() => getLogTemplates({ customerId: customer().id }).then(contentOf))
  void begin()
  void findTemplates()

  function choose(next?: Template) {
    widen()
    template.value = next
    void reload()
  }

  return {
    /** Two years look like one day in the few letters that name other ranges. */
    rangeText: computed(() => (range.startTime.value === usualStart ? '近两年' : '')),
    range, rows, state, failure, loadMore, refresh, template,
    /** Those by which something was written about her, each once. */
    templates: computed(() => [...new Map(templates.value?.map(each => [each.code, each])).values()]),
    isNarrowed: computed(() => !!onlyLog.value || onlyVisit.value),
    choose,
    showAll: () => choose(template.value),
    /** A new log stands first, by whichever template it was written. */
    added() {
      void findTemplates()
      choose()
    },
    async changed() {
      void findTemplates()
      await renew()
      // The last log by this template is gone.
      if (template.value && !rows.value.length) choose()
    },
  }
}
