import { createLogAnnotation, updateLogAnnotation } from '@/core/calls/service-logs'
import type { Id } from '@/core/wire'
import type { Annotation } from '@/salon/annotations/annotation'
import type { Note } from '@/salon/note-editor/note'

/** Returns the functions that save and delete annotations of service logs. */
export const logAnnotations = (shopId: () => Id | undefined) => ({
  save(logId: Id, { content, imgs }: Note, annotation?: Annotation) {
    const body = { logId, shopId: shopId(), content }
    // Always sends the list of pictures, because the server would otherwise keep removed pictures.
    if (annotation) return updateLogAnnotation({ ...body, imgs }, annotation.id)
    return createLogAnnotation({ ...body, ...(imgs.length && { imgs }) })
  },
  remove: (logId: Id, { id, content, imgs }: Annotation) =>
    updateLogAnnotation({ id, logId, shopId: shopId(), content, ...(imgs?.length && { imgs }), status: 'DELETE' }, id),
})
