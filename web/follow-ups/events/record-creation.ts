import { createEventFlow, getEventDetail, updateEventFlow } from '@/core/calls/events'
import type { EventFollowUp } from '@/core/records/event'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'

type NewRecord = Parameters<typeof createEventFlow>[0]

/**
 * Returns `create`, which adds a follow-up record to an event. If it is called again after a lost response, it updates the record that
 * was created. `existing` contains the event's records before the new one.
 */
export function recordCreation(existing: readonly EventFollowUp[]) {
  const existingIds = existing.map(({ id }) => id)
  return createOnce<NewRecord, Id>({
    // The server doesn't return the new record's id, and only `update` needs it.
    create: async input => ({ ...(await createEventFlow(input)), content: 0 }),
    async find({ eventId, content }) {
      const { eventFlow } = contentOf(await getEventDetail(eventId))
      const isSame = (record: EventFollowUp) =>
        record.createUser.id === metadata.getMuser().id && record.content.trim() === content.trim() && record.status !== 'DELETED'
      return eventFlow?.find(record => !existingIds.includes(record.id) && isSame(record))?.id
    },
    async update(id, { content, imgs }) {
      contentOf(await updateEventFlow({ id, status: 'NORMAL', content, imgs }))
      return id
    },
  })
}
