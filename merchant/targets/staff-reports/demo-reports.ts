import type { ReportItem, ReportTemplate } from '@/core/records/report'
import { hasDayOff } from '../../demo/days-off'
import type { DemoStep } from '../../demo/step'
import { addNotification } from '../../notifications/notify-staff'
import type { Bill, Staff } from '../../salon/records'
import { isShopOwner } from '../../salon/staff'
import { hour, midnight } from '../../salon/time'
import { measureKpis } from '../measure'
import { describeSubmission, findSuperiors, reportAnnotationsOf, reportedWork, reportsOf } from './staff-reports'

const successes = [
  '顾客反馈护理后皮肤明显透亮，已约好下次时间',
  '提前做好准备，三位顾客都准时开始',
  '主动介绍了新项目，顾客愿意体验',
  '认真回访了两位老顾客',
]
/** Texts for the reports of days on which the employee had no customers. */
const quietSuccesses = ['整理了产品柜，补齐了耗材', '认真回访了两位老顾客', '复习了新项目的手法和话术']
const plans = ['上午回访上周到店的顾客，下午接待预约', '练习肩颈手法，整理产品柜', '联系本月生日的顾客，送上祝福', '跟进犹豫续卡的顾客']
const praise = ['辛苦了，回访做得很细致', '新项目介绍得不错，请继续保持', '请把顾客的顾虑也记到服务日志里']

/**
 * Adds daily reports of the last week: by the employees who worked, with annotations by the shop owners, and by the shop owners, with
 * notifications for head office.
 */
export const addDemoReports: DemoStep = (salon, random, now) => {
  const template = (salon.metadata.models.userReport as ReportTemplate[]).find(({ type }) => type === 'DAY')!

  function addReport(author: Staff, daysAgo: number, bills: Bill[]) {
    const { id: userId, shopId, departmentNo, levels } = author
    const positionNo = levels[0]?.positionNo ?? 'SHOP'
    const [from, until] = [midnight(now, -daysAgo), midnight(now, 1 - daysAgo)]
    const results = measureKpis(bills, { from, until, shopId, ...reportedWork(author, positionNo) })
    const texts = [random.pick(results.CUSTOMER_TIMES ? successes : quietSuccesses), random.pick(plans)]
    const content = template.content.map((item): ReportItem => ({ ...item, value: item.code ? String(results[item.code]) : texts.shift() }))
    const createTs = from + 21 * hour + random.between(0, 59) * 60_000
    return reportsOf(salon).add({
      type: 'DAY',
      reportDateStart: from,
      reportDateEnd: until - 1,
      content,
      userId,
      departmentNo,
      positionNo,
      status: 'SUBMIT',
      createTs,
      submitTime: createTs,
      readBy: [],
    })
  }

  const owners = salon.staff.where(each => isShopOwner(each) && each.status === 'NORMAL')
  const employees = salon.staff.where(({ levels, status }) => levels.length > 0 && status === 'NORMAL')
  for (let daysAgo = 7; daysAgo > 0; daysAgo--) {
    const [from, until] = [midnight(now, -daysAgo), midnight(now, 1 - daysAgo)]
    const bills = salon.bills.where(({ submitTime }) => submitTime >= from && submitTime < until)
    for (const employee of employees) {
      if (random.chance(0.4) || hasDayOff(employee.id, from, now)) continue
      const report = addReport(employee, daysAgo, bills)
      const owner = owners.find(({ shopId }) => shopId === employee.shopId)
      if (!owner || daysAgo < 2 || !random.chance(0.3)) continue
      report.readBy.push(owner.id)
      reportAnnotationsOf(salon).add({
        reportId: report.id,
        content: random.pick(praise),
        imgs: [],
        createUser: { id: owner.id, name: owner.name },
        createTs: report.createTs + hour,
        status: 'NORMAL',
        isReadByWriter: daysAgo > 2,
      })
    }
    for (const owner of owners) {
      const report = addReport(owner, daysAgo, bills)
      const { id, type: reportType, reportDateStart, reportDateEnd, createTs: sendTime } = report
      const ext = { type: 'USER_REPORT', id, reportType, reportDateStart, reportDateEnd }
      for (const { id: userId } of findSuperiors(salon, owner)) {
        addNotification(salon, {
          userId,
          module: 'REPORT',
          text: describeSubmission(owner, report),
          ext,
          isRead: daysAgo > 2 ? 'Y' : 'N',
          sendTime,
        })
      }
    }
  }
}
