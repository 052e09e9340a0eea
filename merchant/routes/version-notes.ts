import type { FastifyInstance } from 'fastify'
import type { getSystemVersionDetail, getSystemVersionHistory } from '@/account/calls/merchant'
import type { checkSystemVersion } from '@/dashboard/calls/platform'
import type { Routes } from '../api'
import { found, ok, page } from '../replies'
import { day, midnight } from '../salon/time'
import { escape, plainPage } from '../simulated-wecom/page'

/** Versions of the app: the number, the day of release (in days from today), and what is new. */
const versions = [
  ['6.3.0', 7, '<p>预约看板支持按周查看，服务日志可以按模板筛选。</p><ul><li>预约：按周看板</li><li>日志：模板筛选</li></ul>'],
  ['6.2.1', -12, '<p>修复了优惠券列表在部分手机上显示不全的问题。</p>'],
  ['6.2.0', -40, '<p>新增员工日报、周报与月报。</p>'],
  ['6.1.0', -96, '<p>跟进事项可以批量新增，并支持循环与阶梯规则。</p>'],
  ['6.0.0', -180, '<p>全新首页：常用功能可以自己排列。</p>'],
] as const

const notes = versions.map(([versionNo, days, releaseContent], index) => ({
  id: versions.length - index,
  versionNo,
  releaseTime: midnight(Date.now(), days) + day / 2,
  releaseContent,
}))

export function addReleasePages(app: FastifyInstance) {
  app.get<{ Params: { versionNo: string } }>('/release/:versionNo', ({ params }, reply) =>
    reply.type('text/html').send(
      plainPage(
        params.versionNo,
        `
      <h1>${escape(params.versionNo)} 新功能一览</h1>
      <p>预约看板现在可以按周查看，一眼看清谁有空、谁已约满。</p>`,
      ),
    ),
  )
}

export const versionNoteRoutes: Routes = ({ forStaff }, { platform }) => {
  // The response is empty unless a test or demonstration has announced a version with `announceVersion`.
  forStaff<typeof checkSystemVersion>('GET /merchant/platform_admin/version_check', () => {
    const released = notes.find(({ releaseTime }) => releaseTime < Date.now())!
    return ok(platform.announcesVersion ? { id: released.id, versionNo: released.versionNo, releaseTime: released.releaseTime } : null)
  })

  forStaff<typeof getSystemVersionHistory>('GET /merchant/platform_admin/system_version_history', ({ query }) => page(notes, query))

  forStaff<typeof getSystemVersionDetail>('GET /merchant/platform_admin/{merchantId}/system_version_history/:id', ({ id, request }) => {
    const note = found(notes.find(each => each.id === id))
    const isNewest = note === notes[0]
    return ok({ ...note, releaseUrl: isNewest ? `http://${request.headers.host}/release/${note.versionNo}` : '' })
  })
}
