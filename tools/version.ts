import { execFileSync } from 'node:child_process'
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

/**
 * Returns the version of the build, such as "qyr-CRM_20260323211916". It contains the time of the last change in a
 * folder, so that the same source files always have the same version.
 */
export const buildVersion = (folder: string) => versionAt(getCommitTimes(folder)[0] ?? getNewestFileTime(folder))

export function versionAt(seconds: number) {
  const beijing = new Date(seconds * 1000 + 8 * 3600_000)
  return 'qyr-CRM_' + beijing.toISOString().replace(/\D/g, '').slice(0, 14)
}

/** Returns the times of all commits that changed a folder, in seconds, the latest first. Empty if the folder isn't in a Git repository. */
export function getCommitTimes(folder: string) {
  try {
    const words = ['log', '--format=%ct', '--', '.']
    const lines = execFileSync('git', words, { cwd: folder, encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] })
    return lines.split('\n').filter(Boolean).map(Number)
  } catch {
    return []
  }
}

const getNewestFileTime = (folder: string) =>
  Math.max(...readdirSync(folder, { recursive: true }).map(name => statSync(join(folder, String(name))).mtimeMs)) / 1000
