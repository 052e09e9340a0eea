import { customerAction, type CustomerAction } from '../records/action'
import type { Customer } from '../records/customer'
import { read } from '../request/calls'
import { list, shape, text } from '../request/shape'

export interface TodoQuery {
  actionStatus?: string
  notNeedStatus?: boolean
  [filter: string]: unknown
}

type CustomerFields = 'gender' | 'avatar' | 'departmentNo' | 'stage' | 'classifyCode' | 'classifySubCode' | 'classifyThdCode'

/** A to-do, with the customer's data for showing it in a list. */
export interface TodoRow extends CustomerAction, Pick<Customer, CustomerFields> {
  name: string
}
export const todoRow = shape<TodoRow, CustomerAction>({ name: text }, {
  gender: text, avatar: text, departmentNo: text, stage: text, classifyCode: text, classifySubCode: text, classifyThdCode: text,
}, customerAction)

export const getTodoList = read<TodoQuery, TodoRow[]>('GET /customer/{merchantId}/todo', {
  returns: list(todoRow),
  sends: ({ notNeedStatus, actionStatus: _, ...query }) => ({
    ...query,
    ...(!notNeedStatus && { actionStatus: 'UNFINISHED' }),
  }),
})
