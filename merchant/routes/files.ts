import type { FastifyRequest } from 'fastify'
import type { uploadBase64Image } from '@/core/calls/files'
import type { Id } from '@/core/wire'
import { encodedPicture } from '@/core/records/picture'
import type { Routes } from '../api'
import { ok, Refusal } from '../replies'

export const fileRoutes: Routes = ({ forStaff, forAnyone }, { uploads, sharedForms }) => {
  /** Stores the pictures of a request and answers with their paths. Calls `count` before each picture. */
  async function saveUploadedPictures(request: FastifyRequest, merchantId: Id, count?: () => void) {
    if (!request.isMultipart()) throw new Refusal('INVALID_PARAMS', '没有收到图片')
    const paths: string[] = []
    for await (const file of request.files()) {
      count?.()
      paths.push(uploads.keep(await file.toBuffer(), merchantId))
    }
    return ok(paths)
  }

  forStaff<typeof uploadBase64Image>('POST /file/{merchantId}/base64Upload', encodedPicture, ({ salon, body }) => {
    const data = String(body.base64Img ?? '').replace(/^data:[^,]*,/, '')
    return ok({ filepath: uploads.keep(Buffer.from(data, 'base64'), salon.id) })
  })

  forStaff('POST /file/{merchantId}/uploads', ({ salon, request }) => saveUploadedPictures(request, salon.id))

  // Customers upload pictures for shared forms without an account.
  forAnyone('POST /file/{merchantId}/mp_uploads', ({ params, request }) => {
    const merchantId = Number(params.merchantId)
    return saveUploadedPictures(request, merchantId, () => sharedForms.takePicture(merchantId))
  })
}
