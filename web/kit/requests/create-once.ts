import { shallowRef, type Ref } from 'vue'
import { isSameJson } from '@/core/json'
import type { Reply } from '@/core/wire'

interface Creation<Input, Content> {
  create: (input: Input) => Promise<Reply<Content>>
  /** Looks for a record that the server may have created although its response was lost. `input` is what was sent. */
  find: (input: Input) => Promise<Content | undefined>
  /**
   * Changes the record `created` from `before` to `input`, and resolves with the changed record. Rejects if the server refuses.
   */
  update: (created: Content, input: Input, before: Input) => Promise<Content>
  /**
   * The input of a request whose response was lost. By default, it is forgotten when the form closes. Pass a ref to store it.
   */
  unconfirmed?: Ref<Input | undefined>
}

/**
 * Creates a record only once, however often the user has to try because responses are lost:
 *
 *     const { create } = createOnce({ create: createBooking, find: findBooking, update: changeBooking })
 *     useForm({ …, send: sent => whileLoading(create(sent)) })
 */
export function createOnce<Input, Content>(creation: Creation<Input, Content>) {
  const { unconfirmed = shallowRef<Input>() } = creation

  /**
   * If an earlier request got no response, looks for the record that it may have created, and updates this record. Resolves
   * with `undefined` if there is no such record.
   */
  async function resume(input: Input): Promise<Reply<Content> | undefined> {
    const sent = unconfirmed.value
    if (sent === undefined) return
    const created = await creation.find(sent)
    if (created === undefined) return
    const isChanged = !isSameJson(input, sent)
    const content = isChanged ? await creation.update(created, input, sent) : created
    unconfirmed.value = undefined
    return { code: 'SUCCESS', content }
  }

  /** Creates the record. If an earlier request has already created it, updates that record instead. */
  async function create(input: Input): Promise<Reply<Content>> {
    const resumed = await resume(input)
    if (resumed) return resumed
    unconfirmed.value = input
    let failure: unknown
    try {
      const reply = await creation.create(input)
      // A successful response without content counts as lost, because the new record is missing.
      const isAnswered = reply.code && (reply.code !== 'SUCCESS' || reply.content != null)
      if (isAnswered) {
        unconfirmed.value = undefined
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
