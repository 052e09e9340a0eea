import type { Reply } from '@/core/wire'

export function ok<Content = null>(content = null as Content, more: Partial<Reply<Content>> = {}): Reply<Content> {
  return { code: 'SUCCESS', message: '操作成功', success: true, timestamp: Date.now(), content, ...more }
}

/**
 * Returns one page of a list, or the whole list without `pageSize`. The first page is 1, and `count` is always the length of the whole
 * list.
 */
export function page<Row>(rows: Row[], { pageNum, pageSize }: Record<string, unknown>): Reply<Row[]> {
  const size = Number(pageSize) || rows.length
  const start = ((Number(pageNum) || 1) - 1) * size
  return ok(rows.slice(start, start + size), { count: rows.length })
}

/** Error that refuses a request when it is thrown. The web app reads `code`, the user reads `message`. */
export class Refusal extends Error {
  readonly code: string
  /** HTTP status. For any status but 200, the web app shows a message of its own. */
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

/** Returns the record. If it is `undefined`, refuses the request, because the record doesn't exist. */
export function found<Row>(row: Row | undefined): Row {
  if (row !== undefined) return row
  throw new Refusal('NOT_FOUND', '没有找到该记录')
}
