import { isRecord, parseJson } from '@/core/json'
import type { WeComContact } from '@/core/records/wecom'

interface ContactRemark {
  remark: string
  description: string
  mobiles: string[]
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** Reads the notes from their JSON text. Missing or invalid values are empty. */
export function readRemark({ weComRemark }: WeComContact): ContactRemark {
  const stored = weComRemark ? parseJson(weComRemark) : undefined
  const { remark, description, remarkMobiles } = isRecord(stored) ? stored : {}
  const mobiles = Array.isArray(remarkMobiles) ? remarkMobiles.map(String) : []
  return { remark: textOf(remark), description: textOf(description), mobiles }
}

export const replaceFirstMobile = (mobiles: readonly string[], first: string) => [first, ...mobiles.slice(1)]
