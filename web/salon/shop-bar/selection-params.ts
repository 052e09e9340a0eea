import type { ManagerRole } from '@/core/records/staff'
import { readId, readList, readOneOf, readRecord } from '@/core/router/readers'
import type { Id } from '@/core/wire'

export interface SelectionParams {
  shop?: { id?: Id }[]
  department?: { no?: string }[]
  /** The chosen employees. If both `id` and `userId` are set, `userId` is the employee's id. */
  user?: { id?: Id; userId?: Id; no?: string; name?: string; positionNo?: ManagerRole; managerRole?: ManagerRole }[]
}

const readRole = readOneOf('MERCHANT', 'SHOP', 'FIRST', 'SECOND')

export const selectionReaders = {
  shop: readList(readRecord<{ id?: Id }>({ id: readId })),
  department: readList(readRecord<{ no?: string }>({})),
  user: readList(
    readRecord<NonNullable<SelectionParams['user']>[number]>({
      id: readId,
      userId: readId,
      positionNo: readRole,
      managerRole: readRole,
    }),
  ),
}
export const readSelection = readRecord<SelectionParams>(selectionReaders)
