import type { PushPayload } from '@/core/bridge/records'
import { remember } from '../remember'
import { createLog } from '../log'
import type { ServerPush } from '../phone-kit/phone'
import { phone } from '../services'
import type { ContainerOptions } from './options'
import type { PageScripts } from './page-scripts'
import { errMsg } from './results'

const log = createLog('container/pushes')

const clientIdKey = 'mappc.push_client_id'

function readPayload(payload: unknown): unknown {
  if (typeof payload !== 'string') return payload
  try {
    return JSON.parse(payload)
  } catch {
    return {}
  }
}

const isRecord = (value: unknown): value is PushPayload => typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Forwards push messages to the page, or shows them as notifications while the app is in the background. Returns a
 * function that stops forwarding.
 */
export function forwardPushes(page: PageScripts, options: ContainerOptions, isInBackground: () => boolean) {
  /**
   * Forwards a message to the page. While the app is in the background, shows a notification instead, and forwards the message when the
   * user taps the notification.
   */
  function handleServerPush(message: ServerPush) {
    const payload = readPayload(message.payload)
    const extra = isRecord(payload) ? payload : undefined
    if (isInBackground() && !extra?.forwardFromBackend) {
      return phone.push.notify({
        title: message.title,
        content: message.content,
        payload: { ...extra, forwardFromBackend: true },
        channel: 'saas_push_channel',
        sound: 'system',
        delaySeconds: 1,
      })
    }
    // The user has tapped a notification while the embedded browser covers the web app. Closes the browser, so that the page that the
    // web app opens for the notification is visible.
    if (isInBackground() && phone.pages.count() > 1) phone.pages.back()
    if (extra) options.playPushBroadcast(message, extra)
    const ownTitle = phone.device.platform === 'ios' && message.aps
    page.callWhenReady('triggerPushNotificationEvent', {
      title: ownTitle ? ownTitle.alert?.title : message.title,
      text: message.content,
      extra: payload as PushPayload,
      from: message.force_notification === false ? 0 : 1,
    })
  }

  return phone.push.listen(handleServerPush)
}

export async function reportChangedClientId(page: PageScripts) {
  try {
    const id = await phone.push.clientId()
    const known = phone.storage.get(clientIdKey)
    remember(clientIdKey, id)
    if (known && known !== id) page.callWhenReady('triggerPushTokenChanged', id)
  } catch (error) {
    log('no push client id', errMsg(error as Error))
  }
}
