import { list, nullable, optional, shape, type RecordOf } from '../request/shape'
import { actionEventMapping, customerAction } from './action'
import { customer } from './customer'

export interface ActionDetail extends RecordOf<typeof actionDetail> {}
export const actionDetail = shape({
  customer: optional(customer),
  customerAction: optional(customerAction),
  actionEventMappingList: nullable(list(actionEventMapping)),
})
