import type { Id, PositionNo } from '../wire'

/** Somebody as other records name her. */
export interface Person {
  id: Id
  name: string
}

/** A member of staff as customers and bookings name her: by her number, which is unique in her shop only. */
export interface AssignedStaff {
  no: string
  positionNo: PositionNo
}
