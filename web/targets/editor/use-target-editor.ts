import { computed, watch, type Ref } from 'vue'
import { getSetTargets, saveSetTargets, type TargetScope } from '@/core/calls/kpi'
import type { Month } from '@/core/format/month'
import { useModel } from '@/core/metadata/use-model'
import type { KpiCode, SetTarget } from '@/core/records/kpi'
import type { PositionNo } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useForm } from '@/kit/requests/use-form'
import { useLatest } from '@/kit/requests/use-latest'
import { isPositiveInteger } from '@/kit/validate'
import { targetKpis } from '../kpi-columns/columns'
import { getEmployeeNote } from '../employee-note'

interface EditedEmployee {
  userId: Id
  positionNo: PositionNo
  name: string
  no: string
  avatar?: string
  /** Shop or position of the employee, as returned by `getEmployeeNote`. */
  note: string
  targets: Partial<Record<KpiCode, SetTarget>>
}

const targetKey = ({ year, month, userId, positionNo, kpiType }: SetTarget) => [year, month, userId, positionNo, kpiType].join('-')

/** Edits the monthly targets of a department's employees. Changes in several months are saved together. */
export function useTargetEditor(department: () => Pick<TargetScope, 'shopId' | 'departmentNo'>, month: Ref<Month>, close: () => void) {
  const { answer, failure, loading, load } = useLatest((scope: TargetScope) => getSetTargets(scope).then(contentOf), {
    of: 'target',
    shops: ({ shopId }) => shopId,
  })
  const reload = () => load({ ...department(), ...month.value })
  watch(month, reload, { immediate: true })

  const staff = useModel('user')
  const rows = computed((): EditedEmployee[] => {
    const ownId = metadata.getMuser().id
    const found = new Map<string, EditedEmployee>()
    for (const target of answer.value ?? []) {
      const { userId, positionNo, kpiType } = target
      const user = staff.value.find(({ id }) => id === userId)
      if (!user || userId === ownId) continue
      const key = `${userId}-${positionNo}`
      const row = found.get(key) ?? {
        userId,
        positionNo,
        name: user.name,
        no: user.no,
        avatar: user.avatar,
        note: getEmployeeNote({ ...target, ...department() }),
        targets: {},
      }
      if (kpiType) row.targets[kpiType] = target
      found.set(key, row)
    }
    return [...found.values()]
  })

  /** Keys of the targets that were sent. The server may have saved them although there was no answer. */
  const sent = new Set<string>()
  const form = useForm({
    start: () => ({ changes: {} as Record<string, SetTarget> }),
    validate({ changes }) {
      const wrong = Object.values(changes).find(({ kpi }) => !isPositiveInteger(kpi ?? ''))
      const kpi = targetKpis.find(({ code }) => code === wrong?.kpiType)
      return wrong && `${wrong.userName} 的 ${kpi?.name} 目标必须是大于0的正整数`
    },
    async send({ changes }) {
      const changed = Object.values(changes)
      for (const key of Object.keys(changes)) sent.add(key)
      return changed.length ? saveSetTargets(changed) : true
    },
    onSaved: () => message.showToast({ title: '保存成功！', icon: 'success' }),
    close,
    leaveQuestion: { content: '亲，确定取消修改目标吗？', confirmText: '确定' },
  })

  const targetOf = ({ userId, positionNo, name, no, targets }: EditedEmployee, kpiType: KpiCode): SetTarget => ({
    ...department(),
    ...month.value,
    id: targets[kpiType]?.id,
    userId,
    userName: name,
    userNo: no,
    positionNo,
    kpiType,
    kpi: targets[kpiType]?.kpi ?? '',
  })
  const changeOf = (row: EditedEmployee, kpi: KpiCode) => form.draft.value.changes[targetKey(targetOf(row, kpi))]

  function changeTarget(row: EditedEmployee, kpiType: KpiCode, kpi: string) {
    const stored = targetOf(row, kpiType)
    const key = targetKey(stored)
    const { changes } = form.draft.value
    if (kpi === stored.kpi && !(kpi && sent.has(key))) delete changes[key]
    else changes[key] = { ...stored, kpi }
  }

  return {
    ...form,
    rows,
    failure,
    loading,
    reload,
    changeTarget,
    isEmpty: computed(() => !!answer.value && staff.value.length > 0 && !rows.value.length),
    valueOf: (row: EditedEmployee, kpi: KpiCode) => changeOf(row, kpi)?.kpi ?? row.targets[kpi]?.kpi ?? '',
    isChangedIn: (row: EditedEmployee, kpi: KpiCode) => !!changeOf(row, kpi),
  }
}
