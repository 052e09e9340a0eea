/**
 * A parameter of the address the app was started with: of the query behind its "#/". It is given as it stands there,
 * without decoding; the last one counts when a name comes twice.
 */
export function getQueryVariable(name: string): string | null | undefined {
  if (!location.hash.includes('?')) return null
  return readQuery(location.hash.split('?').at(-1)!)[name]
}

/** The merchant whose salon the start address leads to, 0 when it names none. */
export const namedMerchant = () => Number(getQueryVariable('mid')?.replace(/\D/g, '') ?? 0)

/** The fields of a query text, undecoded. */
export function readQuery(query: string): Record<string, string | undefined> {
  return Object.fromEntries(query.split('&').map(piece => piece.split('=') as [string, string?]))
}

/** The page's address without its route. */
export const getRootURL = () => location.href.split('#')[0]!

/**
 * Moves a query that stands in front of "#/" behind the route, where the start parameters are read. Sign-in pages of
 * others can only append it to the front.
 */
export function normalizeStartUrl() {
  const [head = '', ...rest] = location.href.split('#/')
  if (!head.includes('?')) return
  const route = rest.join('#/')
  const root = head.split('?')[0]
  const query = head.split('?').at(-1)
  history.replaceState(history.state, '', `${root}#/${route}${route.includes('?') ? '&' : '?'}${query}`)
}
