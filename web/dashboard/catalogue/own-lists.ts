import { isRecord } from '@/core/json'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { storedValue } from '../stored-value'
import type { FunctionEntry } from './functions'

/** A function as the phone keeps it; what it is called and opens is looked up in the catalogue by its key. */
export interface WorkspaceEntry extends FunctionEntry {
  /** Whether it stands on the home page. */
  use: boolean
}

export interface UsageRecord extends FunctionEntry {
  /** When it was opened lately. */
  times: EpochMs[]
  /** She doesn't want it on her home page. */
  hasClose?: boolean
}

/** Each of the phone's users has a list of her own; who changed hers last stands first. */
type ListsByUser<Row> = Record<Id, Row[] | undefined>[]

/** How many people of a shop can share a phone without losing theirs. */
const mostUsers = 10

function ownList<Row>(storageKey: string) {
  const stored = storedValue(storageKey)

  function readAll(): ListsByUser<Row> {
    const lists = stored.read()
    return Array.isArray(lists) ? (lists.filter(isRecord) as ListsByUser<Row>) : []
  }

  return {
    /** Her list, empty when she has none. It can be watched. */
    read: (userId: Id): Row[] => readAll().find(lists => lists[userId]?.length)?.[userId] ?? [],
    write(userId: Id, rows: Row[]) {
      const others = readAll().filter(lists => !lists[userId])
      stored.write([{ [userId]: rows }, ...others].slice(0, mostUsers))
    },
  }
}

export const workspaceLists = ownList<WorkspaceEntry>('QYR_crm_workSpace')
export const usageLists = ownList<UsageRecord>('QYR_crm_commonUse')

const threeDays = 259_200_000

/** Notes that she has opened something; only the last days count. */
export function recordUse(userId: Id, entry: FunctionEntry) {
  const now = metadata.getTs()
  const records = usageLists.read(userId)
  const known = records.find(({ key }) => key === entry.key)
  const times = [...(known?.times ?? []).filter(time => now - time <= threeDays), now]
  usageLists.write(userId, [{ ...known, ...entry, times }, ...records.filter(record => record !== known)])
}
