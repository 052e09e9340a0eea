import type { Reply } from '@/core/wire'

/** The reply to a successful request. */
export function ok<Content = null>(content = null as Content, more: Partial<Reply<Content>> = {}): Reply<Content> {
  return { code: 'SUCCESS', message: '操作成功', success: true, timestamp: Date.now(), content, ...more }
}

/** Replies with one page of a list, by `pageNum` and `pageSize`, and with the length of the whole list. */
export function page<Row>(rows: Row[], { pageNum, pageSize }: Record<string, unknown>): Reply<Row[]> {
  const size = Number(pageSize) || rows.length
  const start = ((Number(pageNum) || 1) - 1) * size
  return ok(rows.slice(start, start + size), { count: rows.length })
}

/** Thrown to refuse a request. `code` is for the client, `message` for the user. */
export class Refusal extends Error {
  readonly code: string
  /** 200 if the user is to read the message. For other status codes the client shows its own. */
  readonly status: number
  readonly content: unknown

  constructor(code: string, message: string, { status = 200, content = null as unknown } = {}) {
    super(message)
    this.code = code
    this.status = status
    this.content = content
  }

  toReply(): Reply {
    return { code: this.code, message: this.message, success: false, content: this.content }
  }
}

/** Returns the record, or refuses the request if it doesn't exist. */
export function found<Row>(row: Row | undefined): Row {
  if (row !== undefined) return row
  throw new Refusal('NOT_FOUND', '没有找到该记录')
}
