import type { FastifyRequest } from 'fastify'
import type { uploadBase64Image } from '@/core/calls/files'
import type { Id } from '@/core/wire'
import { encodedPicture } from '@/core/records/picture'
import type { Routes } from '../api'
import { clientOf } from '../http'
import { ok, Refusal } from '../replies'
import type { Uploader } from '../uploads'

export const fileRoutes: Routes = ({ forStaff, forAnyone }, { uploads, sharedForms }) => {
  /**
   * Stores the pictures of an uploaded form, and returns their paths. `findUploader` is called for each picture: it returns who uploads the
   * picture, or throws to refuse the request.
   */
  async function saveUploadedPictures(request: FastifyRequest, merchantId: Id, findUploader: () => Uploader) {
    if (!request.isMultipart()) throw new Refusal('INVALID_PARAMS', '没有收到图片')
    const paths: string[] = []
    for await (const file of request.files()) {
      const uploader = findUploader()
      paths.push(uploads.keep(await file.toBuffer(), merchantId, uploader))
    }
    return ok(paths)
  }

  forStaff<typeof uploadBase64Image>('POST /file/{merchantId}/base64Upload', encodedPicture, ({ salon, me, body }) => {
    const data = String(body.base64Img ?? '').replace(/^data:[^,]*,/, '')
    return ok({ filepath: uploads.keep(Buffer.from(data, 'base64'), salon.id, { userId: me.id }) })
  })

  forStaff('POST /file/{merchantId}/uploads', ({ salon, me, request }) =>
    saveUploadedPictures(request, salon.id, () => ({ userId: me.id })),
  )

  // Customers upload pictures for shared forms without an account.
  forAnyone('POST /file/{merchantId}/mp_uploads', ({ params, request }) => {
    const merchantId = Number(params.merchantId)
    return saveUploadedPictures(request, merchantId, () => sharedForms.countPicture(clientOf(request), merchantId))
  })
}
