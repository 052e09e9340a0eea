import { getNow } from '@/core/format/clock'
import { dayLength } from '@/core/format/dates'
import { asSent, dictionary, list } from '@/core/request/shape'
import { storedValue } from '@/core/stored-value'
import type { EpochMs, Id } from '@/core/wire'
import type { FunctionEntry } from './functions'
import { suggestAfter } from './home-tiles'

/** A tile in the list on the phone. All fields except `key` are ignored when the list is read. */
export interface WorkspaceEntry extends FunctionEntry {
  use: boolean
}

export interface UsageRecord extends FunctionEntry {
  /** Times at which the user has opened the tile in the last days. */
  times: EpochMs[]
  /** Whether the user has declined the suggestion to add the tile to the home page. */
  hasClose?: boolean
}

const maxUsers = 10

/**
 * Returns functions that read and write a user's list on the phone. The `maxUsers` lists that were changed last are kept. Except in the
 * phone app, all of them expire if the app hasn't read or changed any list for 30 days.
 */
function createUserList<Row extends object>(storageKey: string) {
  /** Lists by user id. The most recently changed list comes first. */
  const stored = storedValue(storageKey, list(dictionary(list(asSent<Row>))))
  const readAll = () => stored.read() ?? []

  return {
    /** Returns the user's list. Computed values that use the result are updated when `write` changes the list. */
    read: (userId: Id): Row[] => readAll().find(lists => lists[userId]?.length)?.[userId] ?? [],
    write(userId: Id, rows: Row[]) {
      const others = readAll().filter(lists => !lists[userId])
      stored.write([{ [userId]: rows }, ...others].slice(0, maxUsers))
    },
  }
}

export const workspaceLists = createUserList<WorkspaceEntry>('QYR_crm_workSpace')
export const usageLists = createUserList<UsageRecord>('QYR_crm_commonUse')

export function recordUse(userId: Id, entry: FunctionEntry) {
  const now = getNow()
  const records = usageLists.read(userId)
  const known = records.find(({ key }) => key === entry.key)
  const times = [...(known?.times ?? []).filter(time => now - time <= suggestAfter.days * dayLength), now]
  usageLists.write(userId, [{ ...known, ...entry, times }, ...records.filter(record => record !== known)])
}
