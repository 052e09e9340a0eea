import { read } from '../request/calls'
import type { Id } from '../wire'

export interface BillQuery {
  id: Id
  type: 'BILL' | 'RESERVATION'
}

export const getBillDetail = read<BillQuery>('GET /cashier/{merchantId}/bill/:id')
