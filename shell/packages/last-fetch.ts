import { phone } from '../services'

const fetchKey = 'mappc.last_fetch'
const day = 24 * 3600_000

/** What came of the package that was fetched last. */
interface LastFetch {
  url: string
  /** Missing while nobody has read it. */
  version?: string
  /** How often in a row it has arrived and not come up. */
  failures: number
  at: number
}

const read = () => JSON.parse(phone.storage.get(fetchKey) ?? '{"url":"","failures":0,"at":0}') as LastFetch
const write = (fetch: LastFetch) => phone.storage.set(fetchKey, JSON.stringify(fetch))

/**
 * Whether fetching from this address once more would bring nothing: a package that has failed twice, or the version that
 * is there already. It's worth another look after a day, since a server may keep every release at the same address.
 */
export function bringsNothing(url: string, installedVersion: string) {
  const last = read()
  const isFresh = url === last.url && Math.abs(Date.now() - last.at) < day
  return isFresh && (last.failures > 1 || last.version === installedVersion)
}

/**
 * A package has arrived. It counts as failed until its page has mounted, so that the count is there whatever it breaks.
 * Answers with a function that is told its version, and throws when that has failed twice.
 */
export function countFetch(url: string) {
  const last = read()
  const fetch = { url, at: Date.now() }
  write(url === last.url ? { ...last, ...fetch, failures: last.failures + 1 } : { ...fetch, failures: 1 })

  return (version: string) => {
    const isSame = version === last.version
    if (isSame && last.failures > 1) {
      write({ ...last, ...fetch })
      throw new Error(`${version} has failed twice`)
    }
    write({ ...fetch, version, failures: isSame ? last.failures + 1 : 1 })
  }
}

export function hasComeUp(version: string) {
  const last = read()
  if (version === last.version) write({ ...last, failures: 0 })
}
