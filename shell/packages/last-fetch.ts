import { remember } from '../remember'
import { phone } from '../services'
import { canReplace } from './versions'

const fetchKey = 'mappc.last_fetch'
const day = 24 * 3600_000

/** After this number of failures, a package isn't downloaded or installed again. */
const maxFailures = 2

interface LastFetch {
  url: string
  /** Version of the package. Empty if the file wasn't a valid package. */
  version: string
  /** Number of failures in a row: the page of this version didn't start, or the file wasn't a valid package. */
  failures: number
  /**
   * Number of starts of this version in which the app was closed before home appeared or its time limit was over. Reset when home is
   * visible.
   */
  shortStarts: number
  at: number
}

function readLastFetch(): LastFetch {
  const none = { url: '', version: '', failures: 0, shortStarts: 0, at: 0 }
  try {
    return { ...none, ...(JSON.parse(phone.storage.get(fetchKey) ?? '{}') as Partial<LastFetch>) }
  } catch {
    return none
  }
}
const saveLastFetch = (fetch: LastFetch) => remember(fetchKey, JSON.stringify(fetch))

const isFresh = (at: number) => Math.abs(Date.now() - at) < day

/**
 * Whether a download can be skipped, because the last package from this URL couldn't replace the installed one or has failed too often.
 * After a day, the URL is tried again, since a server may publish every release at the same one.
 */
export function isDownloadPointless(url: string, installedVersion: string) {
  const { version, failures, shortStarts, at, ...last } = readLastFetch()
  return url === last.url && isFresh(at) && (failures + shortStarts >= maxFailures || !canReplace(version, installedVersion))
}

/**
 * Records a downloaded version. Then throws if the version must not replace `installedVersion`, because it is older or the same, or because
 * its page has failed to start too often. If `installedVersion` is empty, any version can be installed. Short starts only count for a day,
 * because the user may have closed a working page.
 */
export function recordDownload(url: string, version: string, installedVersion: string) {
  const last = readLastFetch()
  const isSame = version === last.version
  const failures = isSame ? last.failures : 0
  const shortStarts = isSame && isFresh(last.at) ? last.shortStarts : 0
  saveLastFetch({ url, version, failures, shortStarts, at: Date.now() })
  if (!installedVersion) return
  if (failures + shortStarts >= maxFailures) throw new Error(`${version} has failed to start ${failures + shortStarts} times`)
  if (!canReplace(version, installedVersion)) throw new Error(`${version} is no upgrade of ${installedVersion}`)
}

export function recordInvalidPackage(url: string) {
  const last = readLastFetch()
  const failures = url === last.url && !last.version ? last.failures : 0
  saveLastFetch({ url, version: '', failures: failures + 1, shortStarts: 0, at: Date.now() })
}

/**
 * Records how far the start of a version's page has got: "begun", "delayed" (the user has to sign in first), "failed" (home hasn't appeared
 * in time) or "shown" (home is visible). A start that stays "begun" counts as a short one. Does nothing unless this version was the last
 * download.
 */
export function recordStart(version: string, state: 'begun' | 'delayed' | 'failed' | 'shown') {
  const last = readLastFetch()
  if (version !== last.version) return
  const { failures, shortStarts } = last
  const others = Math.max(0, shortStarts - 1)
  const counts = {
    begun: { shortStarts: shortStarts + 1 },
    delayed: { shortStarts: others },
    failed: { shortStarts: others, failures: failures + 1 },
    shown: { shortStarts: 0, failures: 0 },
  }
  saveLastFetch({ ...last, ...counts[state] })
}
