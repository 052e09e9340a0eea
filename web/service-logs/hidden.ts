import type { YesNo } from '@/core/wire'

/** A log or template that is hidden says `isVisible` "Y" on the wire. Only these two know. */
export const isHidden = (log?: { isVisible?: YesNo }) => log?.isVisible === 'Y'
export const writeHidden = (hidden: boolean): { isVisible: YesNo } => ({ isVisible: hidden ? 'Y' : 'N' })
