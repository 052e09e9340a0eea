import { shallowRef } from 'vue'
import { getNow } from '@/core/format/clock'
import { asSent, dictionary, list, shape, time } from '@/core/request/shape'
import { metadata } from '@/core/services'
import { storedValue } from '@/core/stored-value'
import { selectedIds, selectFigures, type KpiColumns } from './columns'

/** The choice of columns by merchant id. Only the last merchant's choice is stored. */
const storedChoice = dictionary(shape({ columnsData: list(asSent<KpiColumns>), timer: time }))

/**
 * Manages the user's choice of columns for a table, and stores it on this device under `key`. A choice for another merchant replaces the
 * stored one. `chosen` is `undefined` before the first choice.
 */
export function useColumnChoice(key: string, createColumns: () => KpiColumns[]) {
  const merchantId = metadata.getMerchantId()
  const storage = storedValue(key, storedChoice)
  const stored = storage.read()?.[merchantId]?.columnsData
  const chosen = shallowRef(stored && selectFigures(createColumns(), selectedIds(stored)))

  function choose(columnsData: KpiColumns[]) {
    chosen.value = columnsData
    storage.write({ [merchantId]: { columnsData, timer: getNow() } })
  }

  return { chosen, choose }
}
