import type { Bill } from '../records/bill'
import { read } from '../request/calls'
import type { Id } from '../wire'

export interface BillQuery {
  id: Id
  /** With "RESERVATION" the id is that of an appointment, whose bill is wanted. */
  type: 'BILL' | 'RESERVATION'
}

export const getBillDetail = read<BillQuery, Bill>('GET /cashier/{merchantId}/bill/:id')
