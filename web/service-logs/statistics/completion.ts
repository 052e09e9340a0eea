/** Returns the percentage of service logs that have been written, rounded down. `undefined` if it is unknown. */
export function completionRate({ taskCount, fillCount }: { taskCount?: number; fillCount?: number }) {
  if (taskCount === undefined || fillCount === undefined) return undefined
  return taskCount ? Math.floor((fillCount * 100) / taskCount) : 0
}
