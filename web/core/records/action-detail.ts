import { list, shape } from '../request/shape'
import { actionEventMapping, customerAction, type ActionEventMapping, type CustomerAction } from './action'
import { customer, type Customer } from './customer'

export interface ActionDetail {
  customer?: Customer
  customerAction?: CustomerAction
  actionEventMappingList?: ActionEventMapping[] | null
}
export const actionDetail = shape<ActionDetail>({}, { customer, customerAction, actionEventMappingList: list(actionEventMapping) })
