import { readFileSync } from 'node:fs'
import { availableParallelism, totalmem } from 'node:os'

/** Returns how many processor cores (`cores`) and how many GB of memory (`memory`) the commands can use. A container may limit both. */
export function measureMachine() {
  const memory = Math.min(totalmem(), process.constrainedMemory() || Infinity)
  return { cores: Math.min(availableParallelism(), readCoreLimit()), memory: memory / 2 ** 30 }
}

/** GB of memory that an end-to-end test and its browser need, and those that the largest other check needs. */
const [testMemory, checkMemory] = [0.7, 5]

/** Returns how many end-to-end tests can run at the same time (`tests`), and how many other checks beside them (`checks`). */
export function planChecks() {
  const { cores, memory } = measureMachine()
  const tests = Math.max(1, Math.floor(Math.min(cores * 0.75, (memory - checkMemory) / testMemory)))
  return { tests, checks: Math.max(1, Math.floor((memory - tests * testMemory) / checkMemory)) }
}

/**
 * Returns the container's limit of computing time in cores, rounded up, or `Infinity` if there is none. `availableParallelism` only
 * considers this limit in newer versions of Node.js.
 */
function readCoreLimit() {
  const text = readCgroupFile('cpu.max') || `${readCgroupFile('cpu/cpu.cfs_quota_us')} ${readCgroupFile('cpu/cpu.cfs_period_us')}`
  const [quota, period] = text.trim().split(/\s+/).map(Number)
  return quota > 0 ? Math.ceil(quota / period) : Infinity
}

function readCgroupFile(name) {
  try {
    return readFileSync(`/sys/fs/cgroup/${name}`, 'utf8')
  } catch {
    return ''
  }
}
