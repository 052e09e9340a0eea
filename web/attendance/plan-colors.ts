export const planColors = { dayOff: 'var(--ok)', holiday: 'var(--warn)' }
