import { remember } from '../remember'
import { phone } from '../services'
import { canReplace } from './versions'

const fetchKey = 'mappc.last_fetch'
const day = 24 * 3600_000

/** After this number of failures, a package isn't downloaded or installed again. */
const maxFailures = 2

/** The last downloaded package. */
interface LastFetch {
  url: string
  /** Version of the package. Empty if the file wasn't a valid package. */
  version: string
  /** Number of failures in a row: the page of this version didn't start, or the file wasn't a valid package. */
  failures: number
  at: number
}

/** Returns what is stored about the last download. Empty values if there was none or it can't be read. */
function readLastFetch(): LastFetch {
  const none = { url: '', version: '', failures: 0, at: 0 }
  try {
    return { ...none, ...(JSON.parse(phone.storage.get(fetchKey) ?? '{}') as Partial<LastFetch>) }
  } catch {
    return none
  }
}
const saveLastFetch = (fetch: LastFetch) => remember(fetchKey, JSON.stringify(fetch))

/**
 * Whether a download can be skipped, because the last package from this URL couldn't replace the installed one or has failed too often.
 * After a day, the URL is tried again, since a server may publish every release at the same one.
 */
export function isDownloadPointless(url: string, installedVersion: string) {
  const { version, failures, at, ...last } = readLastFetch()
  const isFresh = url === last.url && Math.abs(Date.now() - at) < day
  return isFresh && (failures >= maxFailures || !canReplace(version, installedVersion))
}

/**
 * Records a downloaded version. Then throws if the version must not replace `installedVersion`, because it is older or the same, or because
 * its page has failed to start too often. If `installedVersion` is empty, any version can be installed.
 */
export function recordDownload(url: string, version: string, installedVersion: string) {
  const last = readLastFetch()
  const failures = version === last.version ? last.failures : 0
  saveLastFetch({ url, version, failures, at: Date.now() })
  if (!installedVersion) return
  if (failures >= maxFailures) throw new Error(`${version} has failed to start ${failures} times`)
  if (!canReplace(version, installedVersion)) throw new Error(`${version} is no upgrade of ${installedVersion}`)
}

/** Records that the file at this URL isn't a valid package, and counts how often in a row that has happened. */
export function recordInvalidPackage(url: string) {
  const last = readLastFetch()
  const failures = url === last.url && !last.version ? last.failures : 0
  saveLastFetch({ url, version: '', failures: failures + 1, at: Date.now() })
}

/**
 * Records whether the page of a version has started: resets its number of failures, or increases it. Does nothing unless this version
 * was the last download.
 */
export function recordStart(version: string, hasStarted: boolean) {
  const last = readLastFetch()
  if (version === last.version) saveLastFetch({ ...last, failures: hasStarted ? 0 : last.failures + 1 })
}
