import { customerAction } from '../records/action'
import type { Stage } from '../records/customer'
import { read } from '../request/calls'
import { code, list, optional, shape, text, type RecordOf } from '../request/shape'

export interface TodoQuery {
  actionStatus?: string
  notNeedStatus?: boolean
  [filter: string]: unknown
}

export interface TodoRow extends RecordOf<typeof todoRow> {}
export const todoRow = shape({
  ...customerAction.fields,
  name: text,
  gender: optional(code<'F' | 'M'>),
  avatar: optional(text),
  departmentNo: optional(text),
  stage: optional(code<Stage>),
  classifyCode: optional(text),
  classifySubCode: optional(text),
  classifyThdCode: optional(text),
})

export const getTodoList = read<TodoQuery, TodoRow[]>('GET /customer/{merchantId}/todo', {
  returns: list(todoRow),
  sends: ({ notNeedStatus, actionStatus: _, ...query }) => ({
    ...query,
    ...(!notNeedStatus && { actionStatus: 'UNFINISHED' }),
  }),
})
