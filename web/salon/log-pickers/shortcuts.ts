import type { LogTemplate } from '@/core/records/service-log'

/** A template of the merchant's service logs, as far as one is chosen by it. */
export type LogChoice = Pick<LogTemplate, 'code' | 'title'>

export interface Shortcut {
  log: LogChoice
  tip?: '上次添加' | '经常添加'
}

export interface Usage {
  /** The template of her last log. */
  last?: string | null
  /** How many logs she has saved with each, by their codes. */
  counts?: Record<string, number> | null
}

/** The templates somebody most likely wants: the one she used last, or the first, and the one she uses most. */
export function findShortcuts(logs: readonly LogChoice[], { last, counts }: Usage): Shortcut[] {
  const find = (code?: string | null) => logs.find(log => log.code === code)
  const lastUsed = find(last)
  const first: Shortcut = lastUsed ? { log: lastUsed, tip: '上次添加' } : { log: logs[0]! }

  let most: LogChoice | undefined
  let best = 0
  for (const [code, count] of Object.entries(counts ?? {})) {
    const log = find(code)
    if (!log || (most && count <= best)) continue
    most = log
    best = count
  }
  return most ? [first, { log: most, tip: '经常添加' }] : [first]
}
