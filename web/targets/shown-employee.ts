import type { PositionNo } from '@/core/records/staff'
import type { Id } from '@/core/wire'

export interface ShownEmployee {
  userId: Id
  positionNo?: PositionNo
  name?: string
  avatar?: string
  shopId: Id
  departmentNo?: string
}
