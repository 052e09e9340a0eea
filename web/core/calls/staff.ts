import type { SignedInUser } from '../records/staff'
import type { DashboardConfig } from '../records/user-config'
import { read, write } from '../request/calls'
import { request } from '../services'
import type { Id } from '../wire'
import { fetchStaffUser } from './signed-in'

/** The staff record of a user; false when the server has none. */
export const getStaffUser = (user: { merchantId?: Id; id?: Id }) => fetchStaffUser(request, user)
export const updateStaffUser = write<SignedInUser & { id: Id }, null>('PATCH /user/{merchantId}/user/:id', { changes: 'staff' })

/** What a person has arranged for herself: the order of her home page, the figures on it, what she is told of. */
export const getUserConfig = read<void, DashboardConfig[]>('GET /user/{merchantId}/user_config', { not_managerRole: true })
export const saveUserConfig = write<DashboardConfig & { id: Id }, null>('POST /user/{merchantId}/user_config/:id', { changes: 'userConfig' })

/** How much waits for the person, for each module of a list. */
export const getUserActionCounts = read<{ module: string; params: object }[], { module: string; count: number }[]>(
  'POST /user/{merchantId}/userAction',
)

/* Operations that need somebody's approval. */
export const getAuthorityApprovals = read('GET /auth/{merchantId}/authority_approval')
export const getAuthorityActions = read('GET /user/{merchantId}/user_authority_action')
export const submitAuthorityAction = write('POST /user/{merchantId}/user_authority_action', { changes: 'approval' })
export const getAuthorityRecord = read<{ id: Id }>('GET /user/{merchantId}/user_authority_record/:id')
