import type { Reply } from '../wire'

/** Returns the content of a reply. Throws the reply if the server has refused the request: `getBill(id).then(contentOf)` */
export function contentOf<Content>(reply: Reply<Content>): Content {
  if (reply.code !== 'SUCCESS' || reply.success === false) throw reply
  return reply.content
}
