import { isPlainName } from '../container/names'
import { ResultCode, ShellError } from '../container/results'
import { chooseApp, resetAppChoice } from '../packages/app-id'
import { phone } from '../services'
import type { Handlers } from './handlers'

/**
 * Changes which package the phone runs from the next start on. The installed package stays until the new one has been downloaded and
 * checked, so that a phone without a network always has an app.
 */
function changeAppInfo(params: { appid?: string } | void) {
  if (!params?.appid) throw new ShellError(ResultCode.NO_APPID.code, ResultCode.NO_APPID.message)
  if (!isPlainName(params.appid)) throw new ShellError('mapp_err', 'This appid can be no package')
  chooseApp(params)
}

export const packageEvents: Handlers = {
  getAppInfo: (_, { container }) => container.appInfo(),

  changeAppInfo,

  removeAppInfo: resetAppChoice,

  restartApp() {
    phone.app.restart()
  },

  /** Changes the package and restarts the app, even if the change has failed. The page gets the response before the restart. */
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
