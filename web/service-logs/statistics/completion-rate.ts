/** Returns how many percent of the required service logs have been written, rounded down. */
export function completionRate({ taskCount, fillCount }: { taskCount?: number; fillCount?: number }) {
  if (taskCount === undefined || fillCount === undefined) return undefined
  return taskCount ? Math.floor((fillCount * 100) / taskCount) : 0
}
