import type { Calls } from '../phone'
import type { Hardware } from './hardware'

type Receiver = Parameters<Calls['registerReceiver']>[0]

/** Telephone calls as the panel plays them. */
export function createCalls({ state, tell }: Hardware) {
  let receiver: Receiver | undefined
  let inCallReceiver: Receiver | undefined

  const event = () => ({ code: '0', data: { incomingNumber: state.callNumber, callState: state.call } })
  function changed() {
    receiver?.(event())
    inCallReceiver?.(event())
  }
  function become(call: typeof state.call) {
    if (state.call === call) return
    state.call = call
    changed()
  }
  const done = async (data: unknown = 'success') => ({ code: '0', data })

  function place({ number, simIndex = 0 }: { number: string; simIndex?: number }) {
    tell(`Calls ${number} (SIM ${simIndex})`)
    state.callNumber = number
    become('offhook')
    return done()
  }

  const calls: Calls = {
    registerReceiver: listener => void (receiver = listener),
    unregisterReceiver() {
      receiver = undefined
      return done()
    },
    getCurrentCallState: () => done(event().data),
    ringingCall() {
      if (state.call === 'ringing') become('offhook')
      return done()
    },
    endCall() {
      become('idle')
      return done()
    },
    stopRing() {
      tell('The ringing is silenced')
      return done()
    },
    getSIMInfos: () => done([{ simIndex: 0, number: '13800138000' }, { simIndex: 1, number: '13900139000' }]),
    getMicMuteState: () => done({ muted: state.micMuted }),
    setMicMute({ muted }) {
      state.micMuted = muted
      return done({ muted })
    },
    placeCall: place,
    placeCall2: place,
    sendSMS({ number, message }) {
      tell(`Message to ${number}: ${message}`)
      return done()
    },
    isDefaultCall: () => done(true),
    setDefaultCall: () => done(),
    setInCallServiceCallBack: listener => void (inCallReceiver = listener as Receiver),
    cancelInCallServiceCallBack: () => void (inCallReceiver = undefined),
    ringingCallV2: () => void calls.ringingCall(),
    endCallV2: () => void calls.endCall(),
  }
  return { calls, changed }
}
