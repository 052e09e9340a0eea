/**
 * Returns a parameter from the query after the "#" in the current address, without decoding it; `null` or `undefined` if it is missing.
 * Read parameters at the start: the first page replaces the address, and some are missing then.
 */
export function getQueryVariable(name: string): string | null | undefined {
  if (!location.hash.includes('?')) return null
  return readQuery(location.hash.split('?').at(-1)!)[name]
}

export const readStartMerchantId = () => Number(getQueryVariable('mid')?.replace(/\D/g, '') ?? 0)

/**
 * Splits a query without "?" into its fields. The values aren't decoded and can contain "="; fields without "=" are `undefined`. An empty
 * query has one field, whose name is empty.
 */
export function readQuery(query: string): Record<string, string | undefined> {
  return Object.fromEntries(
    query.split('&').map(piece => {
      const [name = '', ...parts] = piece.split('=')
      return [name, parts.length ? parts.join('=') : undefined]
    }),
  )
}

export const getRootURL = () => location.href.split('#')[0]!

/**
 * Moves query parameters that are before "#/" to the end of the address, where the app reads them. External sign-in pages add their
 * parameters before "#/".
 */
export function normalizeStartUrl() {
  const [head = '', ...rest] = location.href.split('#/')
  if (!head.includes('?')) return
  const route = rest.join('#/')
  const root = head.split('?')[0]
  const query = head.split('?').at(-1)
  history.replaceState(history.state, '', `${root}#/${route}${route.includes('?') ? '&' : '?'}${query}`)
}
