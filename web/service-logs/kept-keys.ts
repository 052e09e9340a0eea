export const draftPrefix = 'LOG_DRAFT_'

/** Storage keys that are kept after signing out: drafts of logs, and which templates each user has used. */
export const serviceLogKeptKeys = [(key: string) => key.startsWith(draftPrefix) || key.startsWith('LASTADDLOG')]
