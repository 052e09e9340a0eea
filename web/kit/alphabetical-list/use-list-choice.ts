import { computed, shallowRef } from 'vue'
import type { Id } from '@/core/wire'
import type { ListEntry } from './letter-groups'

type Preset = readonly (Id | string)[] | Id | string | null

interface Options {
  checkMore: boolean
  canCancel: boolean
  checkDisabled: boolean
  disabledData: readonly (Id | string)[]
  defaultData: Preset
}

export type ListChoice = Id | '' | Id[]

/** Manages which entries of a list are chosen. Ids are compared as texts, because the initial choice can contain them as texts. */
export function useListChoice(options: Readonly<Options>, entries: () => readonly ListEntry[]) {
  const chosen = shallowRef<ReadonlySet<string>>(new Set())
  /** The chosen ids that are in the list. Until the list has loaded, all chosen ids. */
  const present = computed(() => {
    const listed = new Set(entries().map(({ id }) => String(id)))
    return [...chosen.value].filter(id => !listed.size || listed.has(id))
  })
  const count = computed(() => present.value.length)

  const disabledIds = computed(() => new Set(options.disabledData.map(String)))
  const isDisabled = ({ id, disabled }: ListEntry) => !!disabled || disabledIds.value.has(String(id))
  /** Whether an entry is chosen, even if it is displayed as not chosen. */
  const has = ({ id }: ListEntry) => chosen.value.has(String(id))
  /**
   * Whether an entry is displayed as chosen. In a list with checkboxes, disabled entries are displayed as not chosen, unless
   * `checkDisabled` is set.
   */
  const looksChosen = (entry: ListEntry) => has(entry) && (options.checkDisabled || !options.checkMore || !isDisabled(entry))

  function applyDefaults() {
    const preset = [options.defaultData ?? []].flat().map(String).filter(Boolean)
    chosen.value = new Set(options.checkMore ? preset : preset.slice(0, 1))
  }
  applyDefaults()

  /** Selects or deselects an entry, even if it is disabled. */
  function toggleEntry(entry: ListEntry) {
    const id = String(entry.id)
    const now = new Set(options.checkMore ? chosen.value : [])
    if (!has(entry)) now.add(id)
    else if (options.checkMore) now.delete(id)
    else if (!options.canCancel) now.add(id)
    chosen.value = now
  }

  /** Returns the state of the checkbox “全选” for these entries. */
  function getCheckState(listed: readonly ListEntry[]) {
    const counted = listed.filter(entry => options.checkDisabled || !isDisabled(entry))
    const chosenCount = counted.filter(has).length
    return { all: chosenCount > 0 && chosenCount === counted.length, some: chosenCount > 0 && chosenCount < counted.length }
  }

  function setAllChecked(listed: readonly ListEntry[], isChecked: boolean) {
    const now = new Set(chosen.value)
    for (const entry of listed) {
      if (isDisabled(entry)) continue
      if (isChecked) now.add(String(entry.id))
      else now.delete(String(entry.id))
    }
    chosen.value = now
  }

  /**
   * Returns the choice as the picker emits it. The ids are numbers, even if the entries have them as texts. Ids that aren't in the list are
   * left out. While the list is loading, a single choice is kept, but if several can be chosen, the result is `[]`.
   */
  function getResult(): ListChoice {
    if (options.checkMore)
      return [
        ...new Set(
          entries()
            .filter(has)
            .map(({ id }) => Number(id)),
        ),
      ]
    const [only] = present.value
    return only ? Number(only) : ''
  }

  const clear = () => (chosen.value = new Set())
  return { count, has, looksChosen, isDisabled, applyDefaults, toggleEntry, clear, getCheckState, setAllChecked, getResult }
}
