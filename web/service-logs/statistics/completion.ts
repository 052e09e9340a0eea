/** The percentage of required logs that were written, rounded down. */
export const completionRate = ({ taskCount, fillCount }: { taskCount: number; fillCount: number }) =>
  taskCount && fillCount ? Math.floor((fillCount * 100) / taskCount) : 0
