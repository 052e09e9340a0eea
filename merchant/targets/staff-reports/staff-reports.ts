import type { ReportAnnotation, UserReport } from '@/core/records/report'
import type { ManagerRole } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import type { Credited } from '../../salon/figures'
import type { Staff } from '../../salon/records'
import { perSalon, type Salon } from '../../salon/salon'
import { isShopOwner } from '../../salon/staff'
import { firstId, Table } from '../../salon/table'
import { workOf } from '../counted-work'
import { hasPermission, seesShop } from '../../sign-in/roles'

type Written = 'id' | 'type' | 'reportDateStart' | 'reportDateEnd' | 'content' | 'positionNo' | 'departmentNo' | 'reportUpdTime'
export interface StoredReport extends Pick<UserReport, Written> {
  userId: Id
  reportDateStart: EpochMs
  reportDateEnd: EpochMs
  createTs: EpochMs
  status: 'SAVE' | 'SUBMIT' | 'DELETED'
  submitTime?: EpochMs
  readBy: Id[]
}

export interface StoredAnnotation extends Required<Omit<ReportAnnotation, 'avatar'>> {
  reportId: Id
  status: 'NORMAL' | 'DELETED'
  isReadByWriter: boolean
}

export const reportsOf = perSalon(({ id }) => new Table<StoredReport>(firstId(id)))
const annotationsOf = perSalon(({ id }) => new Table<StoredAnnotation>(firstId(id)))
export { annotationsOf as reportAnnotationsOf }

export const findAnnotations = (salon: Salon, { id }: StoredReport) =>
  annotationsOf(salon).where(({ reportId, status }) => reportId === id && status === 'NORMAL')

/**
 * Whether an employee may read a report. All employees may read their own reports. With the permission `reviewReports`, they may also read
 * submitted reports: employees of a shop those of all colleagues except the owner, and employees of head office those of the shops that
 * they may see.
 */
export function canReadReport(salon: Salon, me: Staff, { userId, status }: StoredReport) {
  if (status === 'DELETED') return false
  if (userId === me.id) return true
  const author = salon.staff.get(userId)!
  const isSuperior = seesShop(me, author.shopId) && !(me.shopId && isShopOwner(author))
  return status === 'SUBMIT' && isSuperior && hasPermission(me, 'reviewReports')
}

/**
 * Whether the author can still change or delete a report: until a colleague has annotated it. The app has the same rule
 * (`web/targets/staff-reports/use-report-actions.ts`).
 */
export const isChangeable = (salon: Salon, report: StoredReport) => !findAnnotations(salon, report).length

/**
 * Returns the employees who are notified of an employee's report: the shop's owner and the adviser who leads the employee's group. For a
 * shop owner, these are all employees of head office.
 */
export function findSuperiors(salon: Salon, { id, shopId, groupNo, levels }: Staff): Staff[] {
  if (!shopId) return []
  if (!levels.length) return salon.staff.where(each => !each.shopId)
  return salon.staff.where(
    each => each.id !== id && each.shopId === shopId && (!each.levels.length || (!!each.groupUserNos && each.groupNo === groupNo)),
  )
}

/**
 * Selects the work whose figures are in an employee's report: for advisers and beauticians their own work, for others that of all
 * employees.
 */
export const reportedWork = (staff: Staff, role: ManagerRole): Credited =>
  role === 'FIRST' || role === 'SECOND' ? workOf({ staff, positionNo: role }) : {}

/** Names of the report types in notifications. The app has its own (`web/targets/staff-reports/report-kinds.ts`). */
export const reportKinds = { DAY: '日报', WEEK: '周报', MONTH: '月报' }

export function describeSubmission({ name }: Staff, { type, reportDateStart }: StoredReport) {
  const first = new Date(reportDateStart)
  const day = type === 'DAY' ? `${first.getMonth() + 1}月${first.getDate()}日的` : ''
  return `${name}提交了${day}${reportKinds[type]}`
}

export function toUserReport(salon: Salon, report: StoredReport): UserReport {
  const { userId, readBy, submitTime, ...rest } = report
  const { name, avatar } = salon.staff.get(userId)!
  const annotations = findAnnotations(salon, report)
  return {
    ...rest,
    avatar,
    createUser: { id: userId, name },
    submitTime,
    reportTs: submitTime,
    isRead: readBy.length ? 'Y' : 'N',
    annotationStatus: annotations.length ? 'Y' : 'N',
    unReadAnnottations: annotations.filter(({ isReadByWriter }) => !isReadByWriter).length,
  }
}
