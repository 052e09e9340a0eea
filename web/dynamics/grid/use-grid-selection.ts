import { computed, reactive, ref, watch } from 'vue'
import type { Batch } from '@/follow-ups'
import type { TableControls } from '@/kit/table/columns'
import type { TickReport } from '@/kit/table/use-ticks'
import type { CustomerGrid } from './use-customer-grid'

/**
 * The customers that are selected for a batch operation. For a new to-do they can be on several pages; all other operations are for
 * one page.
 */
export function useGridSelection({ actions, rows, paging, search }: CustomerGrid) {
  const { batchAction, chosen, isSelected, selectCustomers, selectAll } = actions
  const table = ref<TableControls>()
  /** Customers' names by id, so that those selected on other pages can be named. */
  const names = new Map<number, string>()
  const wholePages = reactive(new Set<number>())
  watch(batchAction, () => wholePages.clear())

  const updateTicks = () => table.value?.tickRows(rows.value.flatMap(({ id }, index) => (isSelected(id) ? index : [])))
  // Ticks the selected customers again when the rows change, and removes the ticks when an operation is cancelled.
  watch([rows, batchAction], updateTicks, { flush: 'post' })

  /**
   * Selects the customers whose rows are ticked, and deselects the others on this page. Customers on other pages stay selected.
   * `checkedKeys` contains the indexes of the ticked rows.
   */
  function select({ checkedKeys }: Pick<TickReport, 'checkedKeys'>) {
    const on = new Set(checkedKeys)
    for (const { id, customer } of rows.value) names.set(id, customer.name)
    selectCustomers(
      rows.value.flatMap(({ id }, index) => (on.has(index) ? id : [])),
      true,
    )
    selectCustomers(
      rows.value.flatMap(({ id }, index) => (on.has(index) ? [] : id)),
      false,
    )
    wholePages[on.size === rows.value.length ? 'add' : 'delete'](paging.current)
  }

  return {
    table,
    select,
    toggle(id: number) {
      select({ checkedKeys: rows.value.flatMap((row, index) => ((row.id === id) !== isSelected(row.id) ? index : [])) })
      updateTicks()
    },
    /** Whether to offer the selection of all customers. It is offered as soon as all customers of one page are selected. */
    offersAll: computed(() => batchAction.value === 'todo' && chosen.value.count > 0 && (chosen.value.mode !== 'N' || wholePages.size > 0)),
    selectAll(on: boolean) {
      selectAll(on)
      updateTicks()
    },
    /** The customers that the new to-do is for. */
    batch: computed((): Batch => {
      const listed = chosen.value.mode === 'N' ? chosen.value.ids : rows.value.flatMap(({ id }) => (isSelected(id) ? id : []))
      return { ...chosen.value, search: search.value, names: listed.flatMap(id => names.get(id) ?? []) }
    }),
  }
}
