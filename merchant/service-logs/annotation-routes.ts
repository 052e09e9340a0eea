import type { createLogAnnotation, getAnnotationLogs, markLogRead, updateLogAnnotation } from '@/core/calls/service-logs'
import { annotationQuery, logAnnotationChange, logAnnotationCreation } from '@/core/records/service-log'
import type { Routes, StaffCall } from '../api'
import { parseAnnotation } from '../parse-annotation'
import { findUnreadAnnotations } from './annotations'
import { readDay } from './days'
import { findLog, toEntries } from './entries'
import { announceLog } from './log-change-routes'
import { readScope, refuseUnreadable } from './readers'
import { findLogs } from './visits'
import { notifyStaff } from '../notifications/notify-staff'
import { found, ok, page, Refusal } from '../replies'
import { midnight } from '../salon/time'
import { refuseUnless } from '../sign-in/roles'

function findReadableLog(call: StaffCall<unknown>, id: unknown) {
  const log = found(findLog(call.salon, id))
  refuseUnreadable(call, log)
  return log
}

export const logAnnotationRoutes: Routes = ({ forStaff }, backend) => {
  forStaff<typeof getAnnotationLogs>('GET /customer/{merchantId}/annotation_log', call => {
    refuseUnless(call.me, 'seeServiceLogs')
    const { salon, query } = call
    const visitDay = readDay(query.consumeTime)
    const logs = findLogs(salon, readScope(call, query))
      .filter(log => visitDay === undefined || (!!log.consumeTime && midnight(log.consumeTime) === visitDay))
      .filter(({ logTplCode }) => !query.logTplCode || logTplCode === query.logTplCode)
    const annotated = new Set(salon.annotations.where(({ status }) => status === 'NORMAL').map(({ logId }) => logId))
    const { content, count } = page(logs, query)
    return ok(
      {
        logTotal: logs.length,
        newLogNum: logs.filter(({ createTs }) => createTs >= midnight(Date.now())).length,
        annotationNum: logs.filter(({ id }) => annotated.has(id)).length,
        logs: toEntries(salon, content),
      },
      { count },
    )
  })

  forStaff<typeof markLogRead>('POST /customer/{merchantId}/read_log', annotationQuery, call => {
    for (const { readBy } of findUnreadAnnotations(call, readScope(call, call.body))) readBy.push(call.me.id)
    return ok()
  })

  forStaff<typeof createLogAnnotation>('POST /customer/{merchantId}/log_annotation', logAnnotationCreation, call => {
    const { salon, me, body } = call
    const log = findReadableLog(call, body.logId)
    const text = parseAnnotation(body)
    announceLog(call, log)
    salon.annotations.add({
      ...text,
      logId: log.id,
      status: 'NORMAL',
      createUser: { id: me.id, name: me.name },
      createTs: Date.now(),
      readBy: [],
    })
    const { id: logId, customerId, createUser } = log
    if (createUser.id !== me.id) {
      notifyStaff(backend, salon, createUser.id, {
        title: '日志批注',
        text: `${me.name}批注了您写的${salon.customers.get(customerId)!.name}的服务日志`,
        module: 'CUSTOMER_LOG_REMIND',
        ext: { type: 'LOG_ANNOTATION', customerId, logId },
      })
    }
    return ok(null, { message: '保存成功' })
  })

  forStaff<typeof updateLogAnnotation>('PATCH /customer/{merchantId}/log_annotation/:id', logAnnotationChange, call => {
    const { salon, me, id, body } = call
    const annotation = found(salon.annotations.get(id))
    if (annotation.createUser.id !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能修改自己的批注')
    const log = found(salon.logs.get(annotation.logId))
    if (body.status === 'DELETE') {
      annotation.status = 'DELETE'
      announceLog(call, log)
      return ok(null, { message: '删除成功' })
    }
    if (annotation.status === 'DELETE') throw new Refusal('NOT_FOUND', '该批注已经被删除')
    if (!findLog(salon, log.id)) throw new Refusal('NOT_FOUND', '该日志已经被删除')
    const { content = annotation.content, imgs = annotation.imgs } = body
    Object.assign(annotation, parseAnnotation({ content, imgs }))
    announceLog(call, log)
    return ok(null, { message: '保存成功' })
  })
}
