import { createLogAnnotation, getServiceLogs, updateLogAnnotation } from '@/core/calls/service-logs'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import type { Annotation } from '@/salon/annotations/annotation'
import type { Note } from '@/salon/note-editor/note'

/** Returns the functions that load, save and delete annotations of service logs. */
export const logAnnotations = (shopId: () => Id | undefined) => ({
  load: async (logId: Id) => contentOf(await getServiceLogs({ logId }))[0]?.annotations ?? [],
  save(logId: Id, { content, imgs }: Note, annotationId?: Id) {
    const body = { logId, shopId: shopId(), content }
    // Always sends the list of pictures, because the server would otherwise keep removed pictures.
    if (annotationId) return updateLogAnnotation({ ...body, imgs }, annotationId)
    return createLogAnnotation({ ...body, ...(imgs.length && { imgs }) })
  },
  remove: (logId: Id, { id, content, imgs }: Annotation) =>
    updateLogAnnotation({ id, logId, shopId: shopId(), content, ...(imgs?.length && { imgs }), status: 'DELETE' }, id),
})
