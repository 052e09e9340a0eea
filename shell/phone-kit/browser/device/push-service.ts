/*
 * Keeps a WebSocket to the push service open while the phone is online, and hands each message to
 * `receive` in the form the app expects. A new token or network state first runs the cleanup of
 * the previous connection and then connects again. A connection that closes by itself is retried
 * after a pause.
 */
import { watch } from 'vue'
import type { ServerPush } from '../../phone'
import type { HardwareState } from '../hardware'

/** A push message from the merchant server. */
interface Sent {
  title?: string
  text?: string
  extra?: unknown
  /** If 0, the app asks the user before it opens the message's page. */
  from?: 0 | 1
}

const pause = 2000

export function listenForPushes(service: string, state: HardwareState, receive: (message: ServerPush) => void) {
  watch(
    [() => state.pushToken, () => state.online],
    ([token, online], _, onCleanup) => {
      let socket: WebSocket | undefined
      let timer: ReturnType<typeof setTimeout> | undefined
      function connect() {
        socket = new WebSocket(`${service}?token=${encodeURIComponent(token)}`)
        socket.onmessage = ({ data }) => {
          const { title, text, extra, from } = JSON.parse(data as string) as Sent
          receive({ title, content: text, payload: extra, ...(from === 0 && { force_notification: false }) })
        }
        socket.onclose = () => (timer = setTimeout(connect, pause))
      }
      if (online) connect()
      onCleanup(() => {
        clearTimeout(timer)
        if (!socket) return
        // Without this, the close below would schedule another connection with the old token,
        // after the timer was already cleared.
        socket.onclose = null
        socket.close()
      })
    },
    { immediate: true },
  )
}
