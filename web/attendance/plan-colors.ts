/** Colours of the icons for days without work. */
export const planColors = { dayOff: 'var(--ok)', holiday: 'var(--warn)' }
