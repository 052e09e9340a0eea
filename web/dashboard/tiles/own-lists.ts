import { getNow } from '@/core/format/clock'
import { isRecord } from '@/core/json'
import type { EpochMs, Id } from '@/core/wire'
import { storedValue } from '../stored-value'
import type { FunctionEntry } from './functions'

/** A tile in the list on the phone. All fields except `key` are ignored when the list is read. */
export interface WorkspaceEntry extends FunctionEntry {
  use: boolean
}

export interface UsageRecord extends FunctionEntry {
  /** Times at which the user has opened the tile in the last three days. */
  times: EpochMs[]
  /** Whether the user has declined the suggestion to add the tile to the home page. */
  hasClose?: boolean
}

/** Lists by user id. The most recently changed list comes first. */
type ListsByUser<Row> = Record<Id, Row[] | undefined>[]

const maxUsers = 10

/** Creates functions for a list that is stored on the phone separately for each user. */
function createUserList<Row>(storageKey: string) {
  const stored = storedValue(storageKey)

  function readAll(): ListsByUser<Row> {
    const lists = stored.read()
    return Array.isArray(lists) ? (lists.filter(isRecord) as ListsByUser<Row>) : []
  }

  return {
    /** Returns the user's list, which is empty by default. Reactive. */
    read: (userId: Id): Row[] => readAll().find(lists => lists[userId]?.length)?.[userId] ?? [],
    write(userId: Id, rows: Row[]) {
      const others = readAll().filter(lists => !lists[userId])
      stored.write([{ [userId]: rows }, ...others].slice(0, maxUsers))
    },
  }
}

export const workspaceLists = createUserList<WorkspaceEntry>('QYR_crm_workSpace')
export const usageLists = createUserList<UsageRecord>('QYR_crm_commonUse')

const threeDays = 259_200_000

/** Stores that the user has opened a tile. Removes times that are older than three days. */
export function recordUse(userId: Id, entry: FunctionEntry) {
  const now = getNow()
  const records = usageLists.read(userId)
  const known = records.find(({ key }) => key === entry.key)
  const times = [...(known?.times ?? []).filter(time => now - time <= threeDays), now]
  usageLists.write(userId, [{ ...known, ...entry, times }, ...records.filter(record => record !== known)])
}
