import type { Reply } from '../wire'

/**
 * What the server has answered. A refusal is thrown, so that it goes the way of every failure:
 *
 *     const { answer, failure } = useLatest((id: Id) => getBill(id).then(contentOf))
 */
export function contentOf<Content>(reply: Reply<Content>): Content {
  if (reply.code !== 'SUCCESS' || reply.success === false) throw reply
  return reply.content
}
