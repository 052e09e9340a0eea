import { computed, ref, shallowRef } from 'vue'
import type { ParamsOf } from '@/core/router/pages'
import { message } from '@/core/services'
import type { OrgSelection } from '@/salon/org-selector/org-lists'
import { readFigures, type StatementFigure } from './figures'
import { readOptions, storeOptions, withoutStaffOptions, type StatementOptions } from './options'
import { isSplit, type SplitKey } from './parts'
import { useStatement } from './use-statement'
import { useStatementScope, type StatementStart } from './use-statement-scope'

/** Loads the results of a period that the user can change or, for `type` "1", those of one employee on one day. */
export function useStatementPage(params: ParamsOf<'dayStatement'>) {
  const { type, shopId: shopIds, departmentNo, userId, position, startTime, endTime } = params
  const isOneDay = type === '1'
  const isInvalid = isOneDay && !(shopIds.length && userId)
  if (isInvalid) message.error('参数不正确！')

  const employee = userId ? { userId, positionNo: position } : undefined
  const scope = useStatementScope(
    { shopIds, departmentNo, employee, isOwnWork: isOneDay, startTime, endTime },
    { maxDays: 30, presetsApply: true },
  )
  // The targets from which this page is opened don't contain work in other shops, so the page hides it, too. Despite its name,
  // `isToOtherShopVisible` hides this work if it is `true`.
  const options = shallowRef(isOneDay ? { ...readOptions(), isToOtherShopVisible: true } : readOptions())
  const query = computed(() => !isInvalid && scope.query.value)
  const statement = useStatement({ query }, () => options.value)
  const figures = computed(() => (statement.answer.value ? readFigures(statement.answer.value.statement, scope.shopIds.value) : []))

  const isChoosingOptions = ref(false)
  const splitKpi = ref<SplitKey>()
  const partsStart = shallowRef<StatementStart>()

  return {
    isOneDay,
    isInvalid,
    statement,
    figures,
    options,
    isChoosingOptions,
    splitKpi,
    partsStart,
    scope: {
      ...scope,
      choose(selection: OrgSelection) {
        if (!selection.user.length) options.value = withoutStaffOptions(options.value)
        scope.choose(selection)
      },
    },
    openOptions() {
      if (!scope.staff.value.length) options.value = withoutStaffOptions(options.value)
      isChoosingOptions.value = true
    },
    saveOptions(chosen: StatementOptions) {
      options.value = chosen
      storeOptions(chosen)
    },
    /** Returns the tap handler for the value of a figure. It opens the parts, which only figures of a single shop have. */
    partsHandlerOf({ key, hasParts }: StatementFigure) {
      if (isOneDay || !isSplit(key) || scope.shopIds.value.length !== 1 || !hasParts) return
      return () => {
        partsStart.value = scope.toStart()
        splitKpi.value = key
      }
    },
  }
}
