import type { NamedRecord } from '@/core/records/named'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { EpochMs, Id, Reply } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import type { Note } from './note'

interface StoredNote extends Partial<Note> {
  id: Id
  createUser: NamedRecord
  createTs?: EpochMs
}

interface Requests<Input> {
  create: (note: Input) => Promise<Reply<unknown>>
  /** Loads the notes that exist now, without deleted ones. */
  load: () => Promise<readonly StoredNote[]>
  update: (id: Id, note: Input) => Promise<Reply<unknown>>
}

/**
 * Returns a function that adds a note. If it is called again after a lost response, it changes the note that was created. Call
 * `noteCreation` whenever the user starts a new note.
 */
export function noteCreation<Input extends Note>({ create, load, update }: Requests<Input>) {
  const openedAt = metadata.getTs()
  return createOnce<Input, Id>({
    // The server doesn't return the new note's id, and only `update` needs it.
    create: async note => ({ ...(await create(note)), content: 0 }),
    async find(sent) {
      const isSent = ({ content = '', createUser, createTs = 0 }: StoredNote) =>
        createTs >= openedAt && createUser.id === metadata.getMuser().id && content.trim() === sent.content.trim()
      return (await load()).find(isSent)?.id
    },
    async update(id, note) {
      contentOf(await update(id, note))
      return id
    },
  }).create
}
