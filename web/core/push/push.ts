import { hasUnsavedInput } from '@/runtime/back'
import { waitForTypingEnd } from '@/runtime/keyboard'
import { topPage } from '@/runtime/stack'
import { confirm } from '@/runtime/confirm'
import { isRecord } from '../json'
import type { PushPayload } from '../records/push'
import { pushOpening } from '../router/openings'
import { readJson } from '../router/readers'
import { metadata, router } from '../services'

/** Milliseconds until the page opens. When the user taps a notification, the app may still be starting. */
const openingDelay = 500

interface Push {
  title: string
  text: string
  extra?: PushPayload
  /** Whether to open the page without asking. True if the user has tapped the notification. */
  opensAtOnce: boolean
}

const firstText = (...candidates: unknown[]) => String(candidates.find(Boolean) ?? '')

/** Reads a push notification, which can be a record, JSON text, or an event that contains one of these. */
export function readPush(input: unknown): Push | undefined {
  let push = readJson(input)
  if (isRecord(push) && !('extra' in push) && 'data' in push) push = readJson(push.data)
  if (!isRecord(push)) return undefined
  const given = readJson(push.extra)
  const extra = isRecord(given) ? (given as PushPayload) : undefined
  return {
    title: firstText(push.title, extra?.title),
    text: firstText(push.text, extra?.content, extra?.text).replace(/^"(.+)"$/s, '$1'),
    extra,
    opensAtOnce: Number(push.from) === 1,
  }
}

function openPushPage(extra?: PushPayload) {
  setTimeout(() => {
    const opening = extra && pushOpening(extra, metadata.getMuser())
    if (!opening) return
    const page = topPage()
    // A page with unsaved input stays open below the new one.
    if (router.getCurrentRoute().name === opening.name && page && !hasUnsavedInput(page)) void router.replace(opening)
    else void router.push(opening)
  }, openingDelay)
}

/** Opens the page of a push notification. If the user hasn't tapped the notification, asks first, as soon as the user isn't typing. */
export async function handlePushNotification(input: unknown) {
  const push = readPush(input)
  if (push && !push.opensAtOnce) await waitForTypingEnd()
  if (!push || router.getCurrentRoute().name === 'login') return
  const { title, text, extra, opensAtOnce } = push
  if (opensAtOnce) return openPushPage(extra)
  if (extra?.module === 'WECHAT') return
  if (await confirm({ title, content: text, confirmText: '去查看', cancelText: '稍后再看' })) openPushPage(extra)
}
