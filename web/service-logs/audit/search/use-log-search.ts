import { computed, ref, shallowRef, watch } from 'vue'
import type { ServiceLogQuery } from '@/core/calls/service-logs'
import { formatTime } from '@/core/format/dates'
import { parseJson } from '@/core/json'
import type { LogTemplate } from '@/core/records/service-log'
import { db, message, metadata } from '@/core/services'
import type { AuditScope, StaffRow } from '../counts'
import { faultIn, filtersOf, isFilled, readSearch, writeSearch, type Filter, type LogSearch } from './filters'

const stored = 'LOG_SEARCH_PARAMS'

interface Given {
  scope: AuditScope
  templates: readonly LogTemplate[]
  /** Whose logs the page shows. */
  rows: readonly StaffRow[]
}

/** A search for logs by what was answered. What was filled in stays with each template, and the last search on the phone. */
export function useLogSearch(given: Given) {
  const template = shallowRef<LogTemplate>()
  const filters = ref<Filter[]>([])
  const kept = new Map<string, Filter[]>()
  const staff = shallowRef<{ no: string; name: string }[]>([])
  const last = () => parseJson<LogSearch | null>(db.getItem(stored)) ?? undefined

  const empty = (wanted: LogTemplate) =>
    filtersOf(wanted, [given.scope.startTime, given.scope.endTime].map(time => formatTime(time)))

  function choose(wanted: LogTemplate) {
    if (template.value) kept.set(template.value.code, filters.value)
    template.value = wanted
    const search = last()
    filters.value = kept.get(wanted.code)
      ?? (search?.logTplCode === wanted.code ? readSearch(empty(wanted), search) : empty(wanted))
  }
  watch(() => given.templates, templates => {
    const wanted = templates.find(({ code }) => code === (template.value?.code ?? last()?.logTplCode)) ?? templates[0]
    if (wanted) choose(wanted)
  }, { immediate: true })

  function clear() {
    db.removeItem(stored)
    kept.clear()
    filters.value = filters.value.map(filter => ({ ...filter, value: [] }))
  }

  /** An adviser looks among those whom the page shows her. */
  function staffNos() {
    if (staff.value.length) return staff.value.map(({ no }) => no).join()
    return metadata.getMuser().managerRole === 'FIRST' ? given.rows.map(({ userNo }) => userNo).join() : ''
  }

  /** What to ask for, or nothing when something can't be asked: she has been told. */
  function find(): ServiceLogQuery | undefined {
    const fault = faultIn(filters.value)
    if (fault) return void message.error(fault)
    if (!template.value) return
    const search = writeSearch(template.value.code, filters.value)
    db.setItem(stored, JSON.stringify(search))
    const { startTime, endTime, ...place } = given.scope
    const userNos = staffNos()
    return {
      ...place,
      ...search,
      logTplParamValues: encodeURI(search.logTplParamValues),
      ...(userNos && { userNos }),
      ...(search.logTplParamKeys.split(',').includes('-1') && { startTime, endTime }),
    }
  }

  return { template, filters, staff, choose, clear, find, isEmpty: computed(() => !filters.value.some(isFilled)) }
}
