import { remember } from '../remember'
import { phone } from '../services'

const fetchKey = 'mappc.last_fetch'
const day = 24 * 3600_000

/** After this number of failures, a package isn't downloaded or installed again. */
const maxFailures = 2

/** The last downloaded package. */
interface LastFetch {
  url: string
  /** Empty if the file isn't a valid package. */
  version: string
  /** How often in a row the page of this version was shown and hasn't started, or the file was invalid. */
  failures: number
  at: number
}

function readLastFetch(): LastFetch {
  const none = { url: '', version: '', failures: 0, at: 0 }
  try {
    return { ...none, ...(JSON.parse(phone.storage.get(fetchKey) ?? '{}') as Partial<LastFetch>) }
  } catch {
    return none
  }
}
const saveLastFetch = (fetch: LastFetch) => remember(fetchKey, JSON.stringify(fetch))

/** Returns when a version was built, such as "20260323211916" for "qyr-CRM_20260323211916-ab12cd34". Versions can also have other names. */
const buildTimeOf = (version: string) => /_(\d{14})\b/.exec(version)?.[1]

/** Whether a downloaded version replaces the installed one. An older one doesn't, even if its signature is valid. */
function isUpgrade(version: string, installedVersion: string) {
  const [time, installedTime] = [version, installedVersion].map(buildTimeOf)
  return version !== installedVersion && !(time && installedTime && time < installedTime)
}

/**
 * Whether downloading from this URL again is pointless: the version is no upgrade or has failed too often. Returns false after a day, since a
 * server may publish every release at the same URL.
 */
export function isDownloadPointless(url: string, installedVersion: string) {
  const { version, failures, at, ...last } = readLastFetch()
  const isFresh = url === last.url && Math.abs(Date.now() - at) < day
  return isFresh && (failures >= maxFailures || !isUpgrade(version, installedVersion))
}

/**
 * Records a downloaded version. Throws if it must not be installed. Without `installedVersion`, any version may be installed that hasn't
 * failed to start.
 */
export function recordDownload(url: string, version: string, installedVersion: string) {
  const last = readLastFetch()
  const failures = version === last.version ? last.failures : 0
  saveLastFetch({ url, version, failures, at: Date.now() })
  if (failures >= maxFailures) throw new Error(`${version} has failed to start ${failures} times`)
  if (installedVersion && !isUpgrade(version, installedVersion)) throw new Error(`${version} is no upgrade of ${installedVersion}`)
}

/** Records that the file at this URL isn't a valid package. */
export function recordInvalidPackage(url: string) {
  const last = readLastFetch()
  const failures = url === last.url && !last.version ? last.failures : 0
  saveLastFetch({ url, version: '', failures: failures + 1, at: Date.now() })
}

/** Records whether the page of a version has started. An interrupted start isn't recorded. */
export function recordStart(version: string, hasStarted: boolean) {
  const last = readLastFetch()
  if (version === last.version) saveLastFetch({ ...last, failures: hasStarted ? 0 : last.failures + 1 })
}
