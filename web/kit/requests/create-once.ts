import { shallowRef, type Ref } from 'vue'
import { isSameJson } from '@/core/json'
import { canAskForReplies, createIdentity, type RequestIdentity } from '@/core/request/send-once'
import type { Reply } from '@/core/wire'

/** The input and the id of a request that got no answer. */
export interface Unanswered<Input> extends RequestIdentity {
  input: Input
  /** Set if the record has been created, and an update of it has been sent. The update may have got no answer. */
  isUpdated?: true
}

interface Creation<Input, Content> {
  /** Sends the request. Pass `identity` on to the server call, as its second argument. */
  create: (input: Input, identity: RequestIdentity) => Promise<Reply<Content>>
  /**
   * Replaces the whole content of the record that was created with the input `first`, and resolves with the record. Can also delete the
   * record and resolve with `undefined`; a new one is then created. Rejects if the server refuses.
   */
  update: (created: Content, input: Input, first: Input) => Promise<Content | undefined>
  /** The last request without an answer. By default, it is forgotten when the form closes. To keep it, pass a ref. */
  unanswered?: Ref<Unanswered<Input> | undefined>
}

/**
 * Creates a record only once, however often the user has to try because responses are lost:
 *
 *     const { create } = createOnce({ create: createBooking, update: changeBooking })
 *     useForm({ …, send: sent => whileLoading(create(sent)) })
 */
export function createOnce<Input, Content>({ create, update, unanswered = shallowRef() }: Creation<Input, Content>) {
  /**
   * Sends the request and returns the reply, also if the server refuses; the caller then has to clear `unanswered`. If there is no reply,
   * rejects, and `unanswered` keeps the request, so that the next attempt can ask for the reply. If the server can't be asked for replies,
   * forgets the request; the next attempt then creates a new record.
   */
  async function send(input: Input, identity: RequestIdentity) {
    try {
      return await create(input, identity)
    } catch (reason) {
      if (!canAskForReplies()) unanswered.value = undefined
      throw reason
    }
  }

  /**
   * Asks the server for the reply to an earlier request that got no answer. If the record was created, updates it with any changes of
   * `input`, and resolves with the reply, which contains the updated record. Resolves with `undefined` if the record still has to be
   * created: there is no such request, it created nothing, or `update` has deleted the record. Rejects if there is no answer again, or if
   * the server refuses the update.
   */
  async function resume(input: Input): Promise<Reply<Content> | undefined> {
    const sent = unanswered.value
    if (!sent) return
    const reply = await send(sent.input, { requestId: sent.requestId, onlyReply: 'Y' })
    const isCreated = reply.code === 'SUCCESS'
    let { content }: { content?: Content } = reply
    const isChanged = sent.isUpdated || !isSameJson(input, sent.input)
    if (isCreated && isChanged) {
      unanswered.value = { ...sent, isUpdated: true }
      content = await update(reply.content, input, sent.input)
    }
    unanswered.value = undefined
    return isCreated && !(isChanged && content === undefined) ? { ...reply, content: content! } : undefined
  }

  return {
    resume,
    /**
     * Creates the record, or updates it if an earlier request has already created it. Resolves with the server's reply, also if it refuses
     * to create the record. Rejects if there is no reply or the update is refused; call it again to retry.
     */
    async create(input: Input): Promise<Reply<Content>> {
      const resumed = await resume(input)
      if (resumed) return resumed
      const identity = createIdentity()
      unanswered.value = { input, ...identity }
      const reply = await send(input, identity)
      unanswered.value = undefined
      return reply
    },
  }
}
