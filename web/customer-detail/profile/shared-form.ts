import { openingScene } from '@/core/app/launch-scene'
import { getSharedForm } from '@/core/calls/mall'
import type { SharedProfile } from '@/core/records/profile'
import { duplicate } from '@/core/request/failure'
import { createRequestId } from '@/core/request/send-once'
import { db, theme } from '@/core/services'
import { wait } from '@/runtime/wait'

/** Milliseconds after which the same request can be sent again. Before that, the request client refuses it. */
const untilNextRequest = 1100

const requestForm = (code: string) => getSharedForm({ code, merchantId: theme.QRcodeMerchantId ?? -1, requestId: createRequestId() })

/**
 * Loads the form of the QR code with which the app was opened. Resolves with `undefined` if there is no code, or if it is no longer valid.
 */
export async function loadSharedForm(): Promise<SharedProfile | undefined> {
  const code = db.getItem('optScene', openingScene)?.scene.split('_')[1]
  if (!code) return undefined
  const reply = await requestForm(code).catch(async reason => {
    if (reason !== duplicate) throw reason
    await wait(untilNextRequest)
    return requestForm(code)
  })
  return (reply.code === 'SUCCESS' && reply.content) || undefined
}

type Exit = () => void

export function findMiniProgramExit(): Exit | undefined {
  const { wx } = window
  const { exitMiniProgram } = { ...wx, ...(wx?.miniProgram as object) } as { exitMiniProgram?: Exit }
  return typeof exitMiniProgram === 'function' ? exitMiniProgram : undefined
}
