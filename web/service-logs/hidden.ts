import type { YesNo } from '@/core/wire'

/** Returns whether a log, or the new logs of a template, are hidden. `isVisible` is "Y" for hidden ones, contrary to its name. */
export const isHidden = (log?: { isVisible?: YesNo }) => log?.isVisible === 'Y'
export const writeHidden = (hidden: boolean): { isVisible: YesNo } => ({ isVisible: hidden ? 'Y' : 'N' })
