import { shallowRef } from 'vue'
import { getNow } from '@/core/format/clock'
import { asSent, dictionary, list, shape, time, type RecordOf } from '@/core/request/shape'
import { db, metadata } from '@/core/services'
import { selectedIds, selectFigures, type KpiColumns } from './columns'

/** The choice of columns by merchant id. Only the last merchant's choice is stored. */
const storedChoice = dictionary(shape({ columnsData: list(asSent<KpiColumns>), timer: time }))

/**
 * Manages the user's choice of columns for a table, and stores it on this device under `key`, but only for the last merchant.
 * `createColumns` returns all columns of the table. `chosen` contains the same columns, with the chosen ones marked as `selected`; it is
 * `undefined` before the first choice.
 */
export function useColumnChoice(key: string, createColumns: () => KpiColumns[]) {
  const merchantId = metadata.getMerchantId()
  const stored = db.getItem(key, storedChoice)?.[merchantId]?.columnsData
  const chosen = shallowRef(stored && selectFigures(createColumns(), selectedIds(stored)))

  /** Applies a choice of columns, and stores it on this device. */
  function choose(columnsData: KpiColumns[]) {
    chosen.value = columnsData
    db.setItem(key, { [merchantId]: { columnsData, timer: getNow() } } satisfies RecordOf<typeof storedChoice>)
  }

  return { chosen, choose }
}
