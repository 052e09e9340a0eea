import type { Annotation } from '../salon/records'
import type { Reader } from './readers'
import { findLogs, type Scope } from './visits'

export function findUnreadAnnotations({ salon, me }: Reader, scope: Scope): Annotation[] {
  const unread = salon.annotations.where(
    ({ status, createUser, readBy }) => status === 'NORMAL' && createUser.id !== me.id && !readBy.includes(me.id),
  )
  if (!unread.length) return []
  const logs = new Set(findLogs(salon, scope).map(({ id }) => id))
  return unread.filter(({ logId }) => logs.has(logId))
}
