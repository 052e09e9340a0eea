import { phone } from '../services'

const fetchKey = 'mappc.last_fetch'
const day = 24 * 3600_000

/** The last downloaded package and how often it has failed. */
interface LastFetch {
  url: string
  /** Version of the package. Missing until the package has been unpacked. */
  version?: string
  /** How often in a row the web app hasn't started after a download of this package. */
  failures: number
  at: number
}

const readLastFetch = () => JSON.parse(phone.storage.get(fetchKey) ?? '{"url":"","failures":0,"at":0}') as LastFetch
const saveLastFetch = (fetch: LastFetch) => phone.storage.set(fetchKey, JSON.stringify(fetch))

/**
 * Whether downloading from this URL again is pointless: the package has failed twice or is already installed. Returns
 * false after a day, since a server may publish every release at the same URL.
 */
export function isDownloadPointless(url: string, installedVersion: string) {
  const last = readLastFetch()
  const isFresh = url === last.url && Math.abs(Date.now() - last.at) < day
  return isFresh && (last.failures > 1 || last.version === installedVersion)
}

/**
 * Records a download. It counts as failed until its page has mounted, so that a crash is counted, too. Returns a
 * function that records the package's version and throws if that version has failed twice.
 */
export function recordDownload(url: string) {
  const last = readLastFetch()
  const fetch = { url, at: Date.now() }
  saveLastFetch(url === last.url ? { ...last, ...fetch, failures: last.failures + 1 } : { ...fetch, failures: 1 })

  return (version: string) => {
    const isSame = version === last.version
    if (isSame && last.failures > 1) {
      saveLastFetch({ ...last, ...fetch })
      throw new Error(`${version} has failed twice`)
    }
    saveLastFetch({ ...fetch, version, failures: isSame ? last.failures + 1 : 1 })
  }
}

/** Resets the number of failures of the downloaded version, because its page has mounted. */
export function markAsStarted(version: string) {
  const last = readLastFetch()
  if (version === last.version) saveLastFetch({ ...last, failures: 0 })
}
