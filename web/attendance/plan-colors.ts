/** Colours of the icons for days off and holidays. */
export const planColors = { dayOff: 'var(--ok)', holiday: 'var(--warn)' }
