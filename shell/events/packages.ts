import { isPlainName } from '../container/names'
import { ResultCode, ShellError } from '../container/results'
import { wantApp, wantOwnApp } from '../packages/app-id'
import { phone } from '../services'
import type { Handlers } from './handlers'

/**
 * Remembers which package this phone is to run. The installed one stays until the next start has fetched and checked
 * that package, so that a phone without network is never left without an app.
 */
function changeAppInfo(params: { appid?: string } | void) {
  if (!params?.appid) throw new ShellError(ResultCode.NO_APPID.code, ResultCode.NO_APPID.message)
  if (!isPlainName(params.appid)) throw new ShellError('mapp_err', 'This appid can be no package')
  wantApp(params)
}

/** Which package the phone runs, and the change to another. */
export const packageEvents: Handlers = {
  getAppInfo: (_, { container }) => container.appInfo(),

  changeAppInfo,

  removeAppInfo: wantOwnApp,

  restartApp() {
    phone.app.restart()
  },

  /** Answers twice: for the change, then for the restart, which happens either way. */
  changeAppVersion(params, call) {
    try {
      changeAppInfo(params)
      call.succeed()
    } catch (error) {
      call.fail(error)
    }
    phone.app.restart()
  },
}
