import type { SocketMessage } from './socket'
import type { PushNotification } from './bridge/records'

/** Events of the whole app that the core sends, and what they carry. */
declare module '@/runtime/bus' {
  interface BusEvents {
    /** The session has ended. Pages reset the user's state. */
    'exit-login': undefined
    'socket-open': undefined
    'socket-event': SocketMessage
    /** A push that didn't come through the phone app. */
    pushMessage: PushNotification
    /** A sign-in through WeCom has failed (true) or succeeded: while it is out, requests wait. */
    qywx_login_status_change: boolean
    /** A repeated sign-in through WeCom has ended, well or not. */
    qxwx_user_login_complete: undefined
  }
}
