import { computed, ref, shallowRef, watch } from 'vue'
import type { ServiceLogQuery } from '@/core/calls/service-logs'
import { dayEnd, dayStart, formatTime } from '@/core/format/dates'
import { parseJson } from '@/core/json'
import { isAdviser } from '@/core/metadata/roles'
import type { LogTemplate } from '@/core/records/service-log'
import { db, message, metadata } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import type { AuditScope, StaffRow } from '../counts'
import { loadShopTemplates } from '../../log-templates'
import { findMistake, createFilters, isFilled, readSearch, writeSearch, creationDate, type Filter, type LogSearch } from './filters'

const storageKey = 'LOG_SEARCH_PARAMS'

interface SearchProps {
  scope: AuditScope
  rows?: readonly StaffRow[]
}

const toDays = ({ startTime, endTime }: AuditScope) => [startTime, endTime].map(time => formatTime(time))

/** Searches service logs by their answers. The last search is stored on the phone. */
export function useLogSearch(props: SearchProps) {
  const template = shallowRef<LogTemplate>()
  const filters = ref<Filter[]>([])
  const filtersByTemplate = new Map<string, Filter[]>()
  const staff = shallowRef<{ no: string; name: string }[]>([])
  const readLastSearch = () => parseJson<LogSearch | null>(db.getItem(storageKey)) ?? undefined

  const { answer: templates, failure, load } = useLatest(loadShopTemplates)
  const reload = () => load(props.scope)

  const emptyFilters = (wanted: LogTemplate) => createFilters(wanted, toDays(props.scope))

  /**
   * Shows the filters of a template with the values that the user has entered for it since the search was opened. Without such values, uses
   * those of the last search if it had the same template.
   */
  function chooseTemplate(wanted: LogTemplate) {
    if (template.value) filtersByTemplate.set(template.value.code, filters.value)
    template.value = wanted
    const search = readLastSearch()
    filters.value =
      filtersByTemplate.get(wanted.code)
      ?? (search?.logTplCode === wanted.code ? readSearch(emptyFilters(wanted), search) : emptyFilters(wanted))
  }
  watch(templates, now => {
    if (!now) return
    const wanted = now.find(({ code }) => code === (template.value?.code ?? readLastSearch()?.logTplCode)) ?? now[0]
    if (wanted) chooseTemplate(wanted)
    else template.value = undefined
  })

  watch(
    () => props.scope,
    (now, before) => {
      void reload()
      if (now.shopId !== before.shopId || now.departmentNo !== before.departmentNo) staff.value = []
      // Sets the creation date to the page's new period, unless the user has chosen another date.
      const updatePeriod = (filter: Filter) =>
        filter.place === creationDate && String(filter.value) === String(toDays(before)) ? { ...filter, value: toDays(now) } : filter
      filters.value = filters.value.map(updatePeriod)
      filtersByTemplate.forEach((each, code) => filtersByTemplate.set(code, each.map(updatePeriod)))
    },
  )
  void reload()

  function clearFilters() {
    db.removeItem(storageKey)
    filtersByTemplate.clear()
    filters.value = filters.value.map(filter => ({ ...filter, value: [] }))
  }

  /**
   * Returns the numbers of the employees whose logs are searched. If no employee is chosen, advisers search the logs of all employees in
   * the table, and other users those of the whole shop.
   */
  function staffNumbers() {
    if (staff.value.length) return staff.value.map(({ no }) => no).join()
    return isAdviser(metadata.getMuser().managerRole) ? (props.rows ?? []).map(({ userNo }) => userNo).join() : ''
  }

  /** Returns the query for the server, or `undefined` after showing an error. Also stores the search on the phone. */
  function buildQuery(): ServiceLogQuery | undefined {
    const fault = findMistake(filters.value)
    if (fault) return void message.error(fault)
    if (!template.value) return void message.error(failure.value || '暂无日志模板')
    const search = writeSearch(template.value.code, filters.value)
    db.setItem(storageKey, JSON.stringify(search))
    const { shopId, departmentNo } = props.scope
    const [startTime, endTime] = filters.value.find(({ place }) => place === creationDate)!.value
    const userNos = staffNumbers()
    return {
      shopId,
      ...(departmentNo && { departmentNo }),
      ...search,
      logTplParamValues: encodeURI(search.logTplParamValues),
      ...(userNos && { userNos }),
      ...(startTime && { startTime: dayStart(startTime), endTime: dayEnd(endTime ?? startTime) }),
    }
  }

  return {
    templates,
    failure,
    reload,
    template,
    filters,
    staff,
    chooseTemplate,
    clearFilters,
    buildQuery,
    isEmpty: computed(() => !filters.value.some(isFilled)),
  }
}
