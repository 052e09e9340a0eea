import { createLogAnnotation, updateLogAnnotation } from '@/core/calls/service-logs'
import type { Id } from '@/core/wire'
import type { Annotation } from '@/salon/annotations/annotation'
import type { Note } from '@/core/records/note'

/**
 * Returns the functions with which an `annotation-writer` adds, changes and deletes annotations of service logs. `shopId` returns the shop
 * that is sent with each change: the one whose logs the page shows, if it is known.
 */
export const logAnnotations = (shopId: () => Id | undefined) => ({
  create: (logId: Id, { content, imgs }: Note) => createLogAnnotation({ logId, shopId: shopId(), content, ...(imgs.length && { imgs }) }),
  // Always sends the list of pictures, because the server would otherwise keep removed pictures.
  update: (logId: Id, { content, imgs }: Note, id: Id) => updateLogAnnotation({ logId, shopId: shopId(), content, imgs }, id),
  remove: (logId: Id, { id, content, imgs }: Annotation) =>
    updateLogAnnotation({ id, logId, shopId: shopId(), content, ...(imgs?.length && { imgs }), status: 'DELETE' }, id),
})
