import { computed, ref, shallowRef } from 'vue'
import { getQueryConfig } from '@/core/calls/customers'
import { perUser } from '@/core/per-user'
import { isRecord, parseJson } from '@/core/json'
import type { CustomerSearch, SavedSearch } from '@/core/records/customer-lists'
import { contentOf } from '@/core/request/content-of'
import { list, shape, text, type RecordOf } from '@/core/request/shape'
import { db, message } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'
import { groupByType, hasSixPhases, createTagTree } from '@/salon/customer-classes/trees'
import type { CustomerScheme } from '../use-member-list-state'

/** Storage key of the classes and tags that were searched last. They are selected when the search opens again. */
const memoryKey = 'QYR_BUSINESS_quickSearch'
const memoryShape = shape({ classSelect: list(text), tagSelect: list(text) })

export type SearchMode = 'memberClass' | 'tags'
const fields = { memberClass: 'classSelect', tags: 'tagSelect' } as const

const saved = perUser(() => shallowRef<SavedSearch[]>())

/** Finds customers without a keyword: by classes, by tags, or with a search that the merchant has saved. */
export function useSearcher(scheme: () => CustomerScheme | undefined, onSearch: (search: CustomerSearch, name: string) => void) {
  const mode = ref<SearchMode>('memberClass')
  const stored = db.getItem(memoryKey, memoryShape)
  const picked = ref({ memberClass: stored?.classSelect ?? [], tags: stored?.tagSelect ?? [] })
  const memory: Partial<RecordOf<typeof memoryShape>> = {}

  void showFailure(getQueryConfig().then(contentOf)).then(searches => {
    if (searches) saved.value = searches.filter(({ isHistory, isMobileEnable }) => isHistory === 'N' && isMobileEnable === 'Y')
    saved.value ??= []
  })

  const groups = computed(() => {
    const { classifyType = [], classify = [], tagType = [], tag = [] } = scheme() ?? {}
    if (mode.value === 'memberClass') return groupByType(classifyType, classify).filter(({ children }) => children?.length)
    if (!tag.length || !(tagType.length || hasSixPhases())) return []
    return createTagTree({ types: tagType, tags: tag, phasesName: '顾客六期管理' })
  })
  const chosenItems = computed(() =>
    groups.value.flatMap(({ children = [] }) => children).filter(({ key }) => picked.value[mode.value].includes(String(key))),
  )
  const chosen = computed(() => chosenItems.value.map(({ key }) => String(key)))

  /** Selects or deselects a class or tag. Only one class of each type can be selected. */
  function toggle(key: string) {
    const codes = picked.value[mode.value]
    const group = groups.value.find(({ children }) => children?.some(child => child.key === key))
    const isReplaced = (code: string) => mode.value === 'memberClass' && !!group?.children?.some(child => child.key === code)
    picked.value[mode.value] = codes.includes(key) ? codes.filter(code => code !== key) : [...codes.filter(code => !isReplaced(code)), key]
  }

  function storeSelection(codes: string[]) {
    memory[fields[mode.value]] = codes
    db.setItem(memoryKey, memory)
  }

  function clearSelection() {
    picked.value[mode.value] = []
    storeSelection([])
  }

  function searchSelected() {
    if (!chosen.value.length) return message.error('请先选择查询条件！')
    const name = chosenItems.value.map(each => each.name).join('、')
    if (mode.value === 'tags') {
      storeSelection(chosen.value)
      return onSearch({ tags: chosen.value }, name)
    }
    /** Whether a class is a stage, such as "member". The server has a filter of its own for these. */
    const isStage = (code: string) => scheme()?.classify.find(each => each.code === code)?.type === 'DEFAULT'
    const stageCodes = chosen.value.filter(isStage).slice(-1)
    const classifyCodes = chosen.value.filter(code => !isStage(code))
    storeSelection([...stageCodes, ...classifyCodes])
    onSearch({ stageCodes: stageCodes.length ? stageCodes : null, classifyCodes: classifyCodes.length ? classifyCodes : null }, name)
  }

  function searchSaved({ detail, name }: SavedSearch) {
    const search = typeof detail === 'string' ? parseJson(detail) : detail
    if (isRecord(search)) onSearch(search as CustomerSearch, name)
    else message.error('该搜索条件已失效，请重新选择条件')
  }

  return { saved, mode, groups, chosen, toggle, clearSelection, searchSelected, searchSaved }
}
