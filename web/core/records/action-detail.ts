import { list, nullable, optional, shape, type RecordOf } from '../request/shape'
import { actionEventMapping, customerAction, type CustomerAction, type ActionEventMapping } from './action'
import { customer, type Customer } from './customer'

export interface ActionDetail extends RecordOf<typeof actionDetail> {}
export const actionDetail = shape({
  customer: optional<Customer>(customer),
  customerAction: optional<CustomerAction>(customerAction),
  actionEventMappingList: nullable(list<ActionEventMapping>(actionEventMapping)),
})
