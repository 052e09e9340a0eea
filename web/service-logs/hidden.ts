import type { YesNo } from '@/core/wire'

/** Hidden logs and templates have `isVisible` "Y", contrary to its name. */
export const isHidden = (log?: { isVisible?: YesNo }) => log?.isVisible === 'Y'
export const writeHidden = (hidden: boolean): { isVisible: YesNo } => ({ isVisible: hidden ? 'Y' : 'N' })
