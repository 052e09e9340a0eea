import { dropNulls, isRecord, parseJson } from '@/core/json'
import { packEntries } from '../records/entry-days'

/** Parses a reply with statements, and encodes their entries by day. This file runs in a thread of its own. */
self.onmessage = async ({ data }: MessageEvent<Blob>) => {
  const reply = parseJson(await data.text().catch(() => ''))
  if (!isRecord(reply)) return self.postMessage(undefined)
  dropNulls(reply)
  const days = Array.isArray(reply.content) ? reply.content.filter(isRecord).flatMap(packEntries) : []
  self.postMessage(reply, { transfer: days.map(({ json }) => json.buffer) })
}
