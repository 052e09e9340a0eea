import type { Staff } from './salon/records'
import { hasPermission } from './sign-in/roles'

/** Fields with amounts, and the permission that an employee needs to receive them in any record. */
const protectedFields = { consumeTotal: 'MGK044', serviceAmount: 'MGK044', customerBalanceTotal: 'MGK049' }

/** Converts a reply to JSON, without the fields that the employee may not see. */
export function serialize(reply: unknown, me?: Staff) {
  const hidden = me ? Object.entries(protectedFields).flatMap(([name, code]) => (hasPermission(me, code) ? [] : name)) : []
  // `since`, the time of an assignment, is never sent, because only this server uses it.
  const omitted = new Set([...hidden, 'since'])
  return JSON.stringify(reply, (name, value) => (omitted.has(name) ? undefined : value))
}
