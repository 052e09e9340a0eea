import { shallowRef } from 'vue'
import { db, metadata } from '@/core/services'
import type { KpiColumns } from './columns'

/** The choice of columns by merchant id. Only the last merchant's choice is stored. */
type Stored = Record<string, { columnsData?: KpiColumns[]; timer: number } | undefined>

/** Stores which columns the user has chosen for a table. `chosen` is `undefined` before the first choice. */
export function useColumnChoice(key: string) {
  const merchantId = metadata.getMerchantId()
  const chosen = shallowRef(db.getItem<Stored>(key)?.[merchantId]?.columnsData)

  function choose(columnsData: KpiColumns[]) {
    chosen.value = columnsData
    db.setItem(key, { [merchantId]: { columnsData, timer: Date.now() } } satisfies Stored)
  }

  return { chosen, choose }
}
