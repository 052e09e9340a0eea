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

/** The chosen id, the empty text for none, or the ids of several. */
export type ListChoice = Id | '' | Id[]

/** One entry of a list, or several, by their ids as text: presets and entries may differ in type. */
export function useListChoice(options: Readonly<Options>, entries: () => readonly ListEntry[]) {
  const chosen = shallowRef<ReadonlySet<string>>(new Set())
  /** Those that are in the list, once there is one: what the page has kept from before may be gone. */
  const present = computed(() => {
    const listed = new Set(entries().map(({ id }) => String(id)))
    return [...chosen.value].filter(id => !listed.size || listed.has(id))
  })
  const count = computed(() => present.value.length)

  const disabledIds = computed(() => new Set(options.disabledData.map(String)))
  const isDisabled = ({ id, disabled }: ListEntry) => !!disabled || disabledIds.value.has(String(id))
  const has = ({ id }: ListEntry) => chosen.value.has(String(id))
  /** Disabled ones only show that they are chosen where they count. */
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

  /** How the box for all of some entries looks. */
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

  /** What is told of the choice. Of several, only what is in the list. */
  function read(): ListChoice {
    if (options.checkMore) return [...new Set(entries().filter(has).map(({ id }) => Number(id)))]
    const [only] = present.value
    return only ? Number(only) : ''
  }

  const clear = () => (chosen.value = new Set())
  return { count, has, showsChosen, isDisabled, applyDefaults, toggle, clear, tallyAll, tickAll, read }
}
