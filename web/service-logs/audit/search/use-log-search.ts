import { computed, ref, shallowRef, watch } from 'vue'
import type { ServiceLogQuery } from '@/core/calls/service-logs'
import { dayEnd, dayStart, formatTime } from '@/core/format/dates'
import { parseJson } from '@/core/json'
import { isAdviser } from '@/core/metadata/roles'
import type { LogTemplate } from '@/core/records/service-log'
import { db, message, metadata } from '@/core/services'
import { useLatest } from '@/kit/cures/use-latest'
import type { AuditScope, StaffRow } from '../counts'
import { templatesOf } from '../logs/templates'
import { faultIn, filtersOf, isFilled, readSearch, writeSearch, written, type Filter, type LogSearch } from './filters'

const stored = 'LOG_SEARCH_PARAMS'

interface Given {
  scope: AuditScope
  /** Whose logs the page shows. */
  rows?: readonly StaffRow[]
}

const daysOf = ({ startTime, endTime }: AuditScope) => [startTime, endTime].map(time => formatTime(time))

/** A search for logs by what was answered. What was filled in stays with each template, and the last search on the phone. */
export function useLogSearch(given: Given) {
  const template = shallowRef<LogTemplate>()
  const filters = ref<Filter[]>([])
  const kept = new Map<string, Filter[]>()
  const staff = shallowRef<{ no: string; name: string }[]>([])
  const last = () => parseJson<LogSearch | null>(db.getItem(stored)) ?? undefined

  const { answer: templates, failure, load } = useLatest(templatesOf)
  const findTemplates = () => load(given.scope)

  const empty = (wanted: LogTemplate) => filtersOf(wanted, daysOf(given.scope))

  function choose(wanted: LogTemplate) {
    if (template.value) kept.set(template.value.code, filters.value)
    template.value = wanted
    const search = last()
    filters.value = kept.get(wanted.code)
      ?? (search?.logTplCode === wanted.code ? readSearch(empty(wanted), search) : empty(wanted))
  }
  watch(templates, now => {
    if (!now) return
    const wanted = now.find(({ code }) => code === (template.value?.code ?? last()?.logTplCode)) ?? now[0]
    if (wanted) choose(wanted)
    else template.value = undefined
  })

  watch(() => given.scope, (now, before) => {
    void findTemplates()
    if (now.shopId !== before.shopId) staff.value = []
    // The days of writing go along with the page's, unless she has chosen others.
    const follow = (filter: Filter) =>
      (filter.place === written && String(filter.value) === String(daysOf(before)) ? { ...filter, value: daysOf(now) } : filter)
    filters.value = filters.value.map(follow)
    kept.forEach((each, code) => kept.set(code, each.map(follow)))
  })
  void findTemplates()

  function clear() {
    db.removeItem(stored)
    kept.clear()
    filters.value = filters.value.map(filter => ({ ...filter, value: [] }))
  }

  /** An adviser looks among those whom the page shows her. */
  function staffNos() {
    if (staff.value.length) return staff.value.map(({ no }) => no).join()
    return isAdviser(metadata.getMuser().managerRole) ? (given.rows ?? []).map(({ userNo }) => userNo).join() : ''
  }

  /** What to ask for, or nothing when something can't be asked: she has been told. */
  function find(): ServiceLogQuery | undefined {
    const fault = faultIn(filters.value)
    if (fault) return void message.error(fault)
    if (!template.value) return
    const search = writeSearch(template.value.code, filters.value)
    db.setItem(stored, JSON.stringify(search))
    const { shopId, departmentNo } = given.scope
    const [startTime, endTime] = filters.value.find(({ place }) => place === written)!.value
    const userNos = staffNos()
    return {
      shopId,
      ...(departmentNo && { departmentNo }),
      ...search,
      logTplParamValues: encodeURI(search.logTplParamValues),
      ...(userNos && { userNos }),
      ...(startTime && { startTime: dayStart(startTime), endTime: dayEnd(endTime ?? startTime) }),
    }
  }

  return { templates, failure, findTemplates, template, filters, staff, choose, clear, find, isEmpty: computed(() => !filters.value.some(isFilled)) }
}
