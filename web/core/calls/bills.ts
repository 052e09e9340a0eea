import { bill, type Bill } from '../records/bill'
import { read } from '../request/calls'
import type { Id } from '../wire'

export interface BillQuery {
  id: Id
  /** "RESERVATION" if `id` is the id of a booking whose bill is wanted. */
  type: 'BILL' | 'RESERVATION'
}

export const getBillDetail = read<BillQuery, Bill>('GET /cashier/{merchantId}/bill/:id', { returns: bill })
