import { execFileSync } from 'node:child_process'
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

/**
 * Returns the version of the build, such as "qyr-CRM_20260323211916". It contains the time of the last change in a
 * folder, so that the same source files always have the same version.
 */
export function buildVersion(folder: string) {
  const beijing = new Date(Number(getLastCommitTime(folder) || getNewestFileTime(folder)) * 1000 + 8 * 3600_000)
  return 'qyr-CRM_' + beijing.toISOString().replace(/\D/g, '').slice(0, 14)
}

/** Returns the time of the last commit in a folder, in seconds, as text. Returns an empty text if there is no repository. */
function getLastCommitTime(folder: string) {
  try {
    const words = ['log', '-1', '--format=%ct', '--', '.']
    return execFileSync('git', words, { cwd: folder, encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim()
  } catch {
    return ''
  }
}

const getNewestFileTime = (folder: string) =>
  Math.max(...readdirSync(folder, { recursive: true }).map(name => statSync(join(folder, String(name))).mtimeMs)) / 1000
