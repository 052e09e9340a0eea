import { isRecord } from '@/core/json'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { storedValue } from '../stored-value'
import type { FunctionEntry } from './functions'

/** A function as stored on the phone. Only its key counts: label and page come from the catalogue. */
export interface WorkspaceEntry extends FunctionEntry {
  /** Whether it is on the home page. */
  use: boolean
}

export interface UsageRecord extends FunctionEntry {
  /** When it was opened in the last three days. */
  times: EpochMs[]
  /** Whether the user has refused to add it to the home page. */
  hasClose?: boolean
}

/** A list for each user of the phone, the latest changed one first. */
type ListsByUser<Row> = Record<Id, Row[] | undefined>[]

/** The lists of more users than this are dropped. */
const mostUsers = 10

function ownList<Row>(storageKey: string) {
  const stored = storedValue(storageKey)

  function readAll(): ListsByUser<Row> {
    const lists = stored.read()
    return Array.isArray(lists) ? (lists.filter(isRecord) as ListsByUser<Row>) : []
  }

  return {
    /** The user's list, empty by default. Reactive. */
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

/** Records that the user has opened a function. Older uses are dropped. */
export function recordUse(userId: Id, entry: FunctionEntry) {
  const now = metadata.getTs()
  const records = usageLists.read(userId)
  const known = records.find(({ key }) => key === entry.key)
  const times = [...(known?.times ?? []).filter(time => now - time <= threeDays), now]
  usageLists.write(userId, [{ ...known, ...entry, times }, ...records.filter(record => record !== known)])
}
