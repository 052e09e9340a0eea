/*
 * Answers the phone call functions from the shared `state`, without a real call. Starting,
 * answering and ending a call go through `setCallState`, which tells both receivers about the
 * change. `notifyReceivers` is also returned, so that a change made directly in `state` can be
 * reported.
 */
import type { Calls } from '../phone'
import type { Hardware } from './hardware'

type Receiver = Parameters<Calls['registerReceiver']>[0]

/** Simulates phone calls, which the control panel beside the phone starts and ends. */
export function createCalls({ state, addLogEntry }: Hardware) {
  // Each of the two variables holds one receiver; registering again replaces the earlier one.
  let receiver: Receiver | undefined
  let inCallReceiver: Receiver | undefined

  const event = () => ({ code: '0', data: { incomingNumber: state.callNumber, callState: state.call } })
  function notifyReceivers() {
    receiver?.(event())
    inCallReceiver?.(event())
  }
  function setCallState(call: typeof state.call) {
    // Without this check, ending a call while the phone is idle would report a change that didn't
    // happen.
    if (state.call === call) return
    state.call = call
    notifyReceivers()
  }
  const succeed = async (data: unknown = 'success') => ({ code: '0', data })

  function startCall({ number, simIndex = 0 }: { number: string; simIndex?: number }) {
    addLogEntry(`Calls ${number} (SIM ${simIndex})`)
    // Set before the call state, because the event sent by `setCallState` contains the number.
    state.callNumber = number
    setCallState('offhook')
    return succeed()
  }

  const calls: Calls = {
    registerReceiver: listener => void (receiver = listener),
    unregisterReceiver() {
      receiver = undefined
      return succeed()
    },
    getCurrentCallState: () => succeed(event().data),
    ringingCall() {
      // Only a ringing call can be answered. In other states nothing changes, but the result is
      // still a success.
      if (state.call === 'ringing') setCallState('offhook')
      return succeed()
    },
    endCall() {
      setCallState('idle')
      return succeed()
    },
    stopRing() {
      addLogEntry('The ringing is silenced')
      return succeed()
    },
    getSIMInfos: () =>
      succeed([
        { simIndex: 0, number: '13800138000' },
        { simIndex: 1, number: '13900139000' },
      ]),
    getMicMuteState: () => succeed({ muted: state.micMuted }),
    setMicMute({ muted }) {
      state.micMuted = muted
      return succeed({ muted })
    },
    placeCall: startCall,
    placeCall2: startCall,
    sendSMS({ number, message }) {
      addLogEntry(`Message to ${number}: ${message}`)
      return succeed()
    },
    isDefaultCall: () => succeed(true),
    setDefaultCall: () => succeed(),
    setInCallServiceCallBack: listener => void (inCallReceiver = listener as Receiver),
    cancelInCallServiceCallBack: () => void (inCallReceiver = undefined),
    // The two V2 functions do the same as the older ones but return no result.
    ringingCallV2: () => void calls.ringingCall(),
    endCallV2: () => void calls.endCall(),
  }
  return { calls, notifyReceivers }
}
