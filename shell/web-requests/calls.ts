import { ShellError } from '../container/results'
import { createLog } from '../log'
import type { Calls, PluginResult } from '../phone-kit/phone'
import { phone } from '../services'
import { noReply, type Handlers } from './handlers'

const log = createLog('web-requests/calls')

const callStates = ['ringing', 'offhook', 'idle']

function getPlugin() {
  if (!phone.calls) throw new ShellError('no_method_err', 'unsupport method')
  return phone.calls
}

const createPluginHandler =
  <Params>(operation: (calls: Calls, params: Params) => Promise<PluginResult>) =>
  async (params: Params) =>
    (await operation(getPlugin(), params)).data

/**
 * Makes this app the default phone app, so that it receives calls even while it is closed. Returns the data of the phone's answer, even if
 * the phone refuses.
 */
export async function setDefaultCall() {
  const { code, data } = await getPlugin().setDefaultCall({})
  log(String(code) === '0' ? '已设为默认电话应用' : '设为默认电话应用失败')
  return data
}

export const callEvents: Handlers = {
  registerCallReceiver(_, call) {
    getPlugin().registerReceiver(({ data }) => {
      if (callStates.includes(data?.callState)) call.succeed(data, true)
    })
    return noReply
  },
  unregisterCallReceiver: createPluginHandler(calls => calls.unregisterReceiver()),
  getCurrentCallState: createPluginHandler(calls => calls.getCurrentCallState()),
  placeCall: createPluginHandler((calls, { number, simIndex }) => calls.placeCall2({ number, simIndex })),
  sendSMS: createPluginHandler((calls, { number, message }) => calls.sendSMS({ number, message })),
  getSIMInfos: createPluginHandler(calls => calls.getSIMInfos()),
  stopRing: createPluginHandler(calls => calls.stopRing()),
  ringingCall: createPluginHandler(calls => calls.ringingCall()),
  endCall: createPluginHandler(calls => calls.endCall()),
  getMicMuteState: createPluginHandler(calls => calls.getMicMuteState()),
  setMicMute: createPluginHandler((calls, { muted }) => calls.setMicMute({ muted })),
  isDefaultCall: createPluginHandler(calls => calls.isDefaultCall()),
  setDefaultCall,
}
