import { computed, ref, shallowRef } from 'vue'
import { getReports, updateReport } from '../calls/reports'
import { confirm } from '@/runtime/confirm'
import type { Period } from '@/core/format/dates'
import type { ReportKind, UserReport } from '@/core/records/report'
import { contentOf } from '@/core/request/content-of'
import { message, metadata, router } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading, whileSaving } from '@/kit/requests/while-loading'
import { storedPeriod } from './report-kinds'

type ReportPeriod = Pick<UserReport, 'reportDateStart' | 'reportDateEnd'>

/** The report that the editor shows. `id` is the report to edit or copy. */
export type EditedReport = { type: ReportKind } & (
  ({ mode: 'edit'; id: Id } & ReportPeriod) | ({ mode: 'add' | 'copy'; id?: Id } & Required<ReportPeriod>)
)

export const openReport = ({ id, type: reportType, reportDateStart, reportDateEnd }: UserReport) =>
  router.push({ name: 'reportDetail', params: { id, reportType, reportDateStart, reportDateEnd } })

export async function findOwnReports(type: ReportKind, startTime: EpochMs, endTime: EpochMs) {
  const { id: userId, managerRole: positionNo } = metadata.getMuser()
  const reports = contentOf(await getReports({ userIds: [{ userId, positionNo }], type, startTime, endTime }))
  return reports.filter(({ status }) => status !== 'DELETED')
}

export function useReportActions() {
  const edited = shallowRef<EditedReport>()
  /** The new report for which the user is choosing a period. `copyOf` is the report to copy. */
  const startedReport = shallowRef<{ type: ReportKind; copyOf?: Id }>()
  const isChoosingPeriod = ref(false)
  const isChecking = ref(false)

  function startReport(type: ReportKind, copyOf?: Id) {
    startedReport.value = { type, copyOf }
    isChoosingPeriod.value = true
  }

  /**
   * Opens the editor for a new report in the chosen period, or for the report that the period already has. An annotated report is only
   * displayed.
   */
  async function choosePeriod({ start: startTime, end: endTime }: Period) {
    const { type, copyOf } = startedReport.value!
    isChecking.value = true
    const known = await showFailure(whileLoading(findOwnReports(type, startTime, endTime)))
    // Opens the choice of the period again if the check was cancelled or has failed.
    if (!known) isChoosingPeriod.value = true
    isChecking.value = false
    if (!known) return
    const [report] = known
    if (!report) edited.value = { mode: copyOf ? 'copy' : 'add', type, id: copyOf, ...storedPeriod(type, startTime) }
    else if (copyOf) message.error('所选日期已存在汇报内容，无法复制到该日期')
    else if (report.annotationStatus === 'Y') void openReport(report)
    else {
      message.showToast({ title: '所选日期已提交过该汇报，将继续进行编辑' })
      edit(report)
    }
  }

  function edit({ id, type, reportDateStart, reportDateEnd }: UserReport) {
    edited.value = { mode: 'edit', id, type, reportDateStart, reportDateEnd }
  }

  const { save: remove } = useSave(
    ({ id }: UserReport) => whileSaving(updateReport({ id, status: 'DELETED' })),
    () => message.showToast({ title: '删除成功' }),
  )

  async function askAndCopy({ id, type }: UserReport) {
    const question = { title: '确认复制到新汇报', content: '除批注内容外，所有手动输入的内容都会复制到新汇报', confirmText: '确认' }
    if (await confirm(question)) startReport(type, id)
  }
  async function askAndRemove(report: UserReport) {
    const question = { title: '确认删除该汇报', content: '删除后不可恢复，确认删除吗？', confirmText: '确认' }
    if (await confirm(question)) await remove(report)
  }

  /** Returns the menu of a report. Annotated reports can only be copied; the server refuses to change them. */
  function listActions(report: UserReport) {
    const copy = { text: '复制到新汇报', run: () => askAndCopy(report) }
    if (report.annotationStatus === 'Y') return [copy]
    return [{ text: '编辑', run: () => edit(report) }, copy, { text: '删除', run: () => askAndRemove(report) }]
  }

  return {
    edited,
    startedReport,
    isChoosingPeriod,
    isWriting: computed(() => isChoosingPeriod.value || isChecking.value || !!edited.value),
    startReport,
    choosePeriod,
    listActions,
  }
}
