/** How much of what she had to write somebody has written, in whole per cent that nobody rounds up to. */
export const completion = ({ taskCount, fillCount }: { taskCount: number; fillCount: number }) =>
  taskCount && fillCount ? Math.floor((fillCount * 100) / taskCount) : 0
