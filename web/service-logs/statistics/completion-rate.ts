/** Returns the percentage of the required service logs that have been written, rounded down. */
export function completionRate({ taskCount, fillCount }: { taskCount?: number; fillCount?: number }) {
  if (taskCount === undefined || fillCount === undefined) return undefined
  return taskCount ? Math.floor((fillCount * 100) / taskCount) : 0
}
