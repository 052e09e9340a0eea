import { ShellError } from '../container/results'
import { logOf } from '../log'
import type { Calls, PluginResult } from '../phone-kit/phone'
import { phone } from '../services'
import { noReply, type Handlers } from './handlers'

const log = logOf('events/calls')

const callStates = ['ringing', 'offhook', 'idle']

function plugin() {
  if (!phone.calls) throw new ShellError('no_method_err', 'unsupport method')
  return phone.calls
}

/** Hands an operation's parameters to the plug-in, and its answer to the page. */
const relay = <Params>(operation: (calls: Calls, params: Params) => Promise<PluginResult>) =>
  async (params: Params) => (await operation(plugin(), params)).data

/** Asks that calls reach this app first, also while it is closed. */
export async function setDefaultCall() {
  const { code, data } = await plugin().setDefaultCall({})
  log(String(code) === '0' ? '已设为默认电话应用' : '设为默认电话应用失败')
  return data
}

/** Telephone calls and text messages. */
export const callEvents: Handlers = {
  /** Answers anew whenever a call comes in, is taken or ends. */
  registerCallReceiver(_, call) {
    plugin().registerReceiver(({ data }) => {
      if (callStates.includes(data?.callState)) call.succeed(data, true)
    })
    return noReply
  },
  unregisterCallReceiver: relay(calls => calls.unregisterReceiver()),
  getCurrentCallState: relay(calls => calls.getCurrentCallState()),
  placeCall: relay((calls, { number, simIndex }) => calls.placeCall2({ number, simIndex })),
  sendSMS: relay((calls, { number, message }) => calls.sendSMS({ number, message })),
  getSIMInfos: relay(calls => calls.getSIMInfos()),
  stopRing: relay(calls => calls.stopRing()),
  ringingCall: relay(calls => calls.ringingCall()),
  endCall: relay(calls => calls.endCall()),
  getMicMuteState: relay(calls => calls.getMicMuteState()),
  setMicMute: relay((calls, { muted }) => calls.setMicMute({ muted })),
  isDefaultCall: relay(calls => calls.isDefaultCall()),
  setDefaultCall,
}
