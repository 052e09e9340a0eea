export const draftPrefix = 'LOG_DRAFT_'

/** What stays hers on a phone that others use too: the logs she has begun, and which templates she writes by. */
export const serviceLogKeeps = [(key: string) => key.startsWith(draftPrefix) || key.startsWith('LASTADDLOG')]
