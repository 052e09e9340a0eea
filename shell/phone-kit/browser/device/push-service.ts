import { watch } from 'vue'
import type { ServerPush } from '../../phone'
import type { HardwareState } from '../hardware'

/** A push as the merchant's server sends it. */
interface Sent {
  title?: string
  text?: string
  extra?: unknown
  /** 0 asks before its page opens. */
  from?: 0 | 1
}

const pause = 2000

/** Hears what the merchant's server sends to this phone, while there is a network. */
export function hearPushes(service: string, state: HardwareState, arrives: (message: ServerPush) => void) {
  watch([() => state.pushToken, () => state.online], ([token, online], _, onCleanup) => {
    let socket: WebSocket | undefined
    let timer: ReturnType<typeof setTimeout> | undefined
    function connect() {
      socket = new WebSocket(`${service}?token=${encodeURIComponent(token)}`)
      socket.onmessage = ({ data }) => {
        const { title, text, extra, from } = JSON.parse(data as string) as Sent
        arrives({ title, content: text, payload: extra, ...(from === 0 && { force_notification: false }) })
      }
      socket.onclose = () => (timer = setTimeout(connect, pause))
    }
    if (online) connect()
    onCleanup(() => {
      clearTimeout(timer)
      if (!socket) return
      socket.onclose = null
      socket.close()
    })
  }, { immediate: true })
}
