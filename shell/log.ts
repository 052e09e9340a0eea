/** Makes the log of one place in the shell. Never hand it what a page sent along: orders, messages and tokens are in there. */
export const logOf = (place: string) => (...words: unknown[]) => console.log('[qyr]', `at ${place}`, ...words)
