/** Creates a logger for a module. Don't log data from a page: it can contain orders, messages and tokens. */
export const createLog =
  (place: string) =>
  (...words: unknown[]) =>
    console.log('[qyr]', `at ${place}`, ...words)
