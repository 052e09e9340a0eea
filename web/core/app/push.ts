import { holdsInput } from '@/runtime/back'
import { topPage } from '@/runtime/stack'
import { confirm } from '../back/modal'
import { isRecord, parseJson } from '../json'
import { resolvePushRoute } from '../phone/push-route'
import type { PushPayload } from '../records/push'
import { metadata, router } from '../services'

/** Lets whatever opened the app finish before the push's page slides in. */
const settles = 500

interface Push {
  title: string
  text: string
  extra?: PushPayload
  /** Open its page without asking. */
  atOnce: boolean
}

const readJson = (value: unknown) => (typeof value === 'string' ? parseJson(value) : value)

const textOf = (...candidates: unknown[]) => String(candidates.find(Boolean) ?? '')

/** A push out of what the phone hands over: its record, the record's JSON text, or an event that holds either. */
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
  if (!extra?.ext) return
  setTimeout(() => {
    const { name, params } = resolvePushRoute(extra, metadata.getMuser())
    if (!name) return
    const page = topPage()
    // What she is typing there stays below the page that comes.
    if (router.getCurrentRoute().name === name && page && !holdsInput(page)) void router.replace({ name, params })
    else void router.push({ name, params })
  }, settles)
}

/** Opens the page a push is about, after asking unless the person has tapped the push already. */
export async function handlePushNotification(input: unknown) {
  const push = readPush(input)
  if (!push || router.getCurrentRoute().name === 'login') return
  const { title, text, extra, atOnce } = push
  if (atOnce) return openPushTarget(extra)
  if (extra?.module === 'WECHAT') return
  if (await confirm({ title, content: text, confirmText: '去查看', cancelText: '稍后再看' })) openPushTarget(extra)
}
