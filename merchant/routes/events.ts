import { ids, type Routes } from '../api'
import { ok } from '../replies'
import type { CustomerEvent, EventType } from '../salon/records'
import { midnight } from '../salon/time'

/** What the system has noticed about customers. */
export const eventRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /customer/{merchantId}/event_num', ({ customers, salon, query }) => {
    // here staff are named by id, not by number
    const staffNos = (userIds?: string) => ids(userIds).map(id => salon.staff.get(id)?.no).join()
    const staff = { adviserNos: staffNos(query.adviserNos), beauticianNos: staffNos(query.beauticianNos) }
    const hers = new Set(customers({ ...query, ...staff }).map(each => each.id))
    const open = salon.events.where(each => each.eventStatus === 'UNFINISHED' && each.status === 'NORMAL' && hers.has(each.customerId))
    const today = midnight(Date.now())
    const count = (type: EventType, test: (event: CustomerEvent) => boolean = () => true) =>
      open.filter(event => event.eventType === type && test(event)).length
    const isNew = ({ createTs }: CustomerEvent) => createTs >= today
    return ok({
      longTimeActionCount: count('SERVICE'),
      longTimeActionNewCount: count('SERVICE', isNew),
      birthActionCount: count('BIRTH'),
      birthActionNewCount: count('BIRTH', isNew),
      rightsActionCount: count('RIGHTS'),
      rightsActionNewCount: count('RIGHTS', isNew),
      rightsRemindCount: count('RIGHTS_REMIND'),
      rightsRemindNewCount: count('RIGHTS_REMIND', isNew),
      assessmentCount: count('ASSESSMENT'),
      assessmentNewCount: count('ASSESSMENT', isNew),
      gradeRemindCount: 0,
    })
  })
}
