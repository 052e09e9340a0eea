import type { Reply } from '@/core/wire'

/** The answer to a request that was done. */
export function ok<Content = null>(content = null as Content, more: Partial<Reply<Content>> = {}): Reply<Content> {
  return { code: 'SUCCESS', message: '操作成功', success: true, timestamp: Date.now(), content, ...more }
}

/** One page of a list, as `pageNum` and `pageSize` ask for it, with the length of the whole. */
export function page<Row>(rows: Row[], { pageNum, pageSize }: Record<string, unknown>): Reply<Row[]> {
  const size = Number(pageSize) || rows.length
  const start = ((Number(pageNum) || 1) - 1) * size
  return ok(rows.slice(start, start + size), { count: rows.length })
}

/** Thrown to refuse a request: a word for the client, a sentence for the person. */
export class Refusal extends Error {
  readonly code: string
  /** 200 for what the person is to read; the client shows its own text for errors of the protocol. */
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

/** The record that was asked for, or a refusal when there is none of that id. */
export function found<Row>(row: Row | undefined): Row {
  if (row !== undefined) return row
  throw new Refusal('NOT_FOUND', '没有找到该记录')
}
