import { shallowRef } from 'vue'
import { getNow } from '@/core/format/clock'
import { db, metadata } from '@/core/services'
import { selectedIds, selectFigures, type KpiColumns } from './columns'

/** The choice of columns by merchant id. Only the last merchant's choice is stored. */
type Stored = Record<string, { columnsData?: KpiColumns[]; timer: number } | undefined>

/**
 * Stores which columns the user has chosen for a table. `createColumns` returns the table's columns. `chosen` is `undefined` before the
 * first choice.
 */
export function useColumnChoice(key: string, createColumns: () => KpiColumns[]) {
  const merchantId = metadata.getMerchantId()
  const stored = db.getItem<Stored>(key)?.[merchantId]?.columnsData
  const chosen = shallowRef(stored && selectFigures(createColumns(), selectedIds(stored)))

  function choose(columnsData: KpiColumns[]) {
    chosen.value = columnsData
    db.setItem(key, { [merchantId]: { columnsData, timer: getNow() } } satisfies Stored)
  }

  return { chosen, choose }
}
