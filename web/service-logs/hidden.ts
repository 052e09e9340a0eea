import type { YesNo } from '@/core/wire'

/** `isVisible` is "Y" for logs and templates that are hidden, contrary to its name. */
export const isHidden = (log?: { isVisible?: YesNo }) => log?.isVisible === 'Y'
export const writeHidden = (hidden: boolean): { isVisible: YesNo } => ({ isVisible: hidden ? 'Y' : 'N' })
