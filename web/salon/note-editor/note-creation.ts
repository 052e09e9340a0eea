import { contentOf } from '@/core/request/content-of'
import type { RequestIdentity } from '@/core/request/send-once'
import type { Id, Reply } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import type { Note } from '@/core/records/note'

interface Requests<Input> {
  create: (note: Input, identity: RequestIdentity) => Promise<Reply<Id>>
  update: (id: Id, note: Input) => Promise<Reply<unknown>>
}

/**
 * Returns a function that sends a new note. If it is called again after a lost response, it updates the note that was already created. Call
 * `noteCreation` whenever the user starts a new note.
 */
export const noteCreation = <Input extends Note>({ create, update }: Requests<Input>) =>
  createOnce<Input, Id>({
    create,
    async update(id, note) {
      contentOf(await update(id, note))
      return id
    },
  }).create
