import { hasUnsavedInput } from '@/runtime/back'
import { typingEnds } from '@/runtime/keyboard'
import { topPage } from '@/runtime/stack'
import { confirm } from '../confirm'
import { isRecord, parseJson } from '../json'
import type { PushPayload } from '../records/push'
import { pushOpening } from '../router/openings'
import { metadata, router } from '../services'

/** In milliseconds: the app may still be opening when the user taps a notification. */
const settles = 500

interface Push {
  title: string
  text: string
  extra?: PushPayload
  /** Whether its page opens without a question. */
  atOnce: boolean
}

const readJson = (value: unknown) => (typeof value === 'string' ? parseJson(value) : value)

const textOf = (...candidates: unknown[]) => String(candidates.find(Boolean) ?? '')

/** Reads a push notification from its record, from the record's JSON text, or from an event that holds either. */
export function readPush(input: unknown): Push | undefined {
  let push = readJson(input)
  if (isRecord(push) && !('extra' in push) && 'data' in push) push = readJson(push.data)
  if (!isRecord(push)) return undefined
  const given = readJson(push.extra)
  const extra = isRecord(given) ? (given as PushPayload) : undefined
  return {
    title: textOf(push.title, extra?.title),
    text: textOf(push.text, extra?.content, extra?.text).replace(/^"(.+)"$/s, '$1'),
    extra,
    atOnce: Number(push.from) === 1,
  }
}

function openPushTarget(extra?: PushPayload) {
  setTimeout(() => {
    const opening = extra && pushOpening(extra, metadata.getMuser())
    if (!opening) return
    const page = topPage()
    // Unsaved input stays below the new page.
    if (router.getCurrentRoute().name === opening.name && page && !hasUnsavedInput(page)) void router.replace(opening)
    else void router.push(opening)
  }, settles)
}

/** Opens the page of a push notification. Unless the user has tapped it, this waits while they type, and asks first. */
export async function handlePushNotification(input: unknown) {
  const push = readPush(input)
  if (push && !push.atOnce) await typingEnds()
  if (!push || router.getCurrentRoute().name === 'login') return
  const { title, text, extra, atOnce } = push
  if (atOnce) return openPushTarget(extra)
  if (extra?.module === 'WECHAT') return
  if (await confirm({ title, content: text, confirmText: '去查看', cancelText: '稍后再看' })) openPushTarget(extra)
}
