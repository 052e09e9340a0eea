import type { YesNo } from '@/core/wire'

/** Returns whether a log, or the new logs of a template, are hidden. `isVisible` is "Y" for hidden ones, contrary to its name. */
export const isHidden = (log?: { isVisible?: YesNo }) => log?.isVisible === 'Y'
/** Returns the field of a log that the server stores for a hidden or visible log. */
export const writeHidden = (hidden: boolean): { isVisible: YesNo } => ({ isVisible: hidden ? 'Y' : 'N' })
