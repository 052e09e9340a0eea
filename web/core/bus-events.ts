import type { SocketMessage } from './socket'
import type { PushNotification } from './bridge/records'

declare module '@/runtime/bus' {
  interface BusEvents {
    'exit-login': undefined
    'socket-open': undefined
    /** The socket's connection failed. The socket tries again after a moment. */
    'socket-error': undefined
    'socket-event': SocketMessage
    /** A push notification that the app received from another source than the phone app. */
    pushMessage: PushNotification
    /** `true` after the sign-in through WeCom has failed, `false` after it has succeeded. */
    qywx_login_status_change: boolean
    /** A repeated sign-in through WeCom has ended, successfully or not. */
    qxwx_user_login_complete: undefined
  }
}
