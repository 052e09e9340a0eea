import type { EpochMs } from '@/core/wire'
import type { DemoStep } from '../demo/step'
import { subtractWorkingHours } from '../demo/working-hours'
import { addNotification } from '../notifications/notify-staff'
import type { Staff } from '../salon/records'
import { findShopOwner } from '../salon/staff'
import { hour } from '../salon/time'
import { writeApplication } from './applications'
import { approvalCodes, approvalNames, approvalsOf, listApprovers, ownersCode, type ApprovalCode } from './approvals'
import { clearDebt } from './carry-out'

/**
 * Kinds of applications that the demo data approves. It refuses the other kinds, because approving them would change bills and courses.
 */
const approved: ApprovalCode[] = ['SY117', 'YX101']

/**
 * Adds two applications of each kind to each shop, one decided and one pending, with notifications for the shop owner. Also configures
 * who decides. Kinds for which a shop has no suitable record are left out.
 */
export const addDemoApprovals: DemoStep = (salon, random, now) => {
  const idsOf = (code: string) => listApprovers(salon, code).map(({ id }) => ({ id }))
  Object.assign(salon.metadata.models, {
    authorityApproval: approvalCodes.map(code => ({ code, users: idsOf(code) })),
    role: [{ code: 'SPR', name: '门店负责人', userList: idsOf(ownersCode) }],
  })

  function findApplication(advisers: readonly Staff[], code: Exclude<ApprovalCode, 'QT101'>, at: EpochMs) {
    for (const applicant of advisers) {
      const application = writeApplication(code, salon, applicant, random, at)
      if (application) return { applicant, application }
    }
  }

  for (const { id: shopId } of salon.shops) {
    const staff = salon.staff.where(each => each.shopId === shopId)
    const owner = findShopOwner(salon.staff, shopId)
    const advisers = staff.filter(({ groupUserNos }) => groupUserNos)
    if (!owner || !advisers.length) continue
    const codes = approvalCodes.filter(code => code !== 'QT101')
    for (const [index, code] of [...codes, ...codes].entries()) {
      const createTs = subtractWorkingHours(now, (2 * codes.length - index) * 1.5)
      const isDecided = index < codes.length
      const first = index % advisers.length
      const found = findApplication([...advisers.slice(first), ...advisers.slice(0, first)], code, createTs)
      if (!found) continue
      const { applicant, application } = found
      const record = approvalsOf(salon).add({
        ...application,
        userId: applicant.id,
        shopId,
        isAuto: 'N',
        createTs,
        status: 'AUDIT_PENDING',
        ...(isDecided && {
          status: approved.includes(code) ? 'AUDIT_FINISHED' : 'AUDIT_REFUSE',
          authUserId: owner.id,
          lastUpdateTs: createTs + hour,
        }),
      })
      if (isDecided && code === 'SY117') clearDebt(salon, application.params!.id!, createTs + hour)
      if (isDecided) continue
      addNotification(salon, {
        userId: owner.id,
        module: 'APPROVAL',
        text: `${applicant.name}的【${approvalNames[code]}】申请待审批`,
        ext: { type: 'APPROVAL', userAuthorityRecordId: record.id, shopId },
        sendTime: createTs,
      })
    }
  }
}
