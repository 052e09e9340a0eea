import type { Reply } from '@/core/wire'

interface Creation<Input, Content> {
  create: (input: Input) => Promise<Reply<Content>>
  /** Looks for the record that an earlier request has created although its response was lost. */
  find: (input: Input) => Promise<Content | undefined>
  /** Updates that record if the user has changed the input since then, and returns it. Rejects if the server refuses. */
  update: (created: Content, input: Input, before: Input) => Promise<Content>
}

/**
 * Creates a record only once, however often the user has to try because responses are lost:
 *
 *     const { create } = createOnce({ create: createBooking, find: findBooking, update: changeBooking })
 *     useForm({ …, send: sent => whileLoading(create(sent)) })
 */
export function createOnce<Input, Content>(creation: Creation<Input, Content>) {
  /** The input of a request whose response was lost. */
  let unconfirmed: Input | undefined

  /** Finds the record that was created without a response, and updates it. Resolves with `undefined` if there is none. */
  async function resume(input: Input): Promise<Reply<Content> | undefined> {
    if (unconfirmed === undefined) return
    const created = await creation.find(unconfirmed)
    if (created === undefined) return
    const isChanged = JSON.stringify(input) !== JSON.stringify(unconfirmed)
    const content = isChanged ? await creation.update(created, input, unconfirmed) : created
    unconfirmed = undefined
    return { code: 'SUCCESS', content }
  }

  /** Creates the record. If the response to an earlier attempt was lost, updates the record that exists since then. */
  async function create(input: Input): Promise<Reply<Content>> {
    const resumed = await resume(input)
    if (resumed) return resumed
    unconfirmed = input
    let failure: unknown
    try {
      const reply = await creation.create(input)
      // A successful response without content counts as lost, because the new record is missing.
      const isAnswered = reply.code && (reply.code !== 'SUCCESS' || reply.content != null)
      if (isAnswered) {
        unconfirmed = undefined
        return reply
      }
      failure = reply
    } catch (reason) {
      failure = reason
    }
    const found = await resume(input).catch(() => undefined)
    if (found) return found
    throw failure
  }

  return { create, resume }
}
