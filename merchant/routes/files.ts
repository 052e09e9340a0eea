import type { uploadBase64Image } from '@/core/calls/files'
import type { Routes } from '../api'
import { ok, Refusal } from '../replies'

/** Pictures on their way up; the image host serves them under the path returned. */
export const fileRoutes: Routes = ({ forStaff }, { uploads }) => {
  forStaff<typeof uploadBase64Image>('POST /file/{merchantId}/base64Upload', ({ salon, body }) => {
    const data = String(body.base64Img ?? '').replace(/^data:[^,]*,/, '')
    return ok({ filepath: uploads.keep(Buffer.from(data, 'base64'), salon.id) })
  })

  forStaff('POST /file/{merchantId}/uploads', async ({ salon, request }) => {
    if (!request.isMultipart()) throw new Refusal('INVALID_PARAMS', '没有收到图片')
    const paths: string[] = []
    for await (const file of request.files()) paths.push(uploads.keep(await file.toBuffer(), salon.id))
    return ok(paths)
  })
}
