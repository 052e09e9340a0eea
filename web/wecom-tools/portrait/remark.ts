import { isRecord, parseJson } from '@/core/json'
import type { WeComContact } from '@/core/records/wecom'

interface ContactRemark {
  remark: string
  description: string
  mobiles: string[]
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

export function readRemark({ weComRemark }: WeComContact): ContactRemark {
  const stored = weComRemark ? parseJson(weComRemark) : undefined
  const { remark, description, remarkMobiles } = isRecord(stored) ? stored : {}
  const mobiles = Array.isArray(remarkMobiles) ? remarkMobiles.map(String).filter(Boolean) : []
  return { remark: textOf(remark), description: textOf(description), mobiles }
}

/**
 * Replaces the first mobile number, or removes it if `first` is empty. If no number is left, returns one empty text, as the server expects.
 */
export function replaceFirstMobile(mobiles: readonly string[], first: string) {
  const replaced = [first, ...mobiles.slice(1)].filter(Boolean)
  return replaced.length ? replaced : ['']
}
