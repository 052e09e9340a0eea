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

/** The chosen id or an empty text; for a multiple choice, the list of ids. */
export type ListChoice = Id | '' | Id[]

/** The choice of one or several entries. Ids are compared as text, because presets and entries can differ in type. */
export function useListChoice(options: Readonly<Options>, entries: () => readonly ListEntry[]) {
  const chosen = shallowRef<ReadonlySet<string>>(new Set())
  /** The chosen entries that still exist, as soon as the list is loaded. */
  const present = computed(() => {
    const listed = new Set(entries().map(({ id }) => String(id)))
    return [...chosen.value].filter(id => !listed.size || listed.has(id))
  })
  const count = computed(() => present.value.length)

  const disabledIds = computed(() => new Set(options.disabledData.map(String)))
  const isDisabled = ({ id, disabled }: ListEntry) => !!disabled || disabledIds.value.has(String(id))
  const has = ({ id }: ListEntry) => chosen.value.has(String(id))
  /** Disabled entries show their choice only if they count. */
  const showsChosen = (entry: ListEntry) =>
    has(entry) && (options.checkDisabled || !options.checkMore || !isDisabled(entry))

  function applyDefaults() {
    const preset = [options.defaultData ?? []].flat().map(String).filter(Boolean)
    chosen.value = new Set(options.checkMore ? preset : preset.slice(0, 1))
  }
  applyDefaults()

  function toggle(entry: ListEntry) {
    const id = String(entry.id)
    const now = new Set(options.checkMore ? chosen.value : [])
    if (!has(entry)) now.add(id)
    else if (options.checkMore) now.delete(id)
    else if (!options.canCancel) now.add(id)
    chosen.value = now
  }

  /** The state of the checkbox for some entries. */
  function tallyAll(some: readonly ListEntry[]) {
    const counted = some.filter(entry => options.checkDisabled || !isDisabled(entry))
    const ticked = counted.filter(has).length
    return { all: ticked > 0 && ticked === counted.length, some: ticked > 0 && ticked < counted.length }
  }

  function tickAll(some: readonly ListEntry[], ticked: boolean) {
    const now = new Set(chosen.value)
    for (const entry of some) {
      if (isDisabled(entry)) continue
      if (ticked) now.add(String(entry.id))
      else now.delete(String(entry.id))
    }
    chosen.value = now
  }

  /** The choice to emit: the chosen entries that are in the list. */
  function read(): ListChoice {
    if (options.checkMore) return [...new Set(entries().filter(has).map(({ id }) => Number(id)))]
    const [only] = present.value
    return only ? Number(only) : ''
  }

  const clear = () => (chosen.value = new Set())
  return { count, has, showsChosen, isDisabled, applyDefaults, toggle, clear, tallyAll, tickAll, read }
}
