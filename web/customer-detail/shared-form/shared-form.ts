import { getMpQrCode } from '@/core/calls/mall'
import type { SharedProfile } from '@/core/records/profile'
import { db, theme } from '@/core/services'
import type { Reply } from '@/core/wire'

/** The same code may be asked for once a second; sooner, the answer is empty although the code is good. */
const untilNextAnswer = 1100

const ask = (code: string) => getMpQrCode(code, theme.QRcodeMerchantId ?? -1) as Promise<Reply<SharedProfile | null>>

/** The form whose code has opened the app, or nothing when it leads to none any more. */
export async function readSharedForm(): Promise<SharedProfile | undefined> {
  const code = db.getItem<{ scene?: string }>('optScene')?.scene?.split('_')[1]
  if (!code) return undefined
  let reply = await ask(code)
  if (reply.code === 'SUCCESS' && !reply.content) {
    await new Promise(resolve => setTimeout(resolve, untilNextAnswer))
    reply = await ask(code)
  }
  return (reply.code === 'SUCCESS' && reply.content) || undefined
}

type Exit = () => void

/** What closes the mini program that shows this page, if one does. */
export function exitOfMiniProgram(): Exit | undefined {
  const { wx } = window
  const { exitMiniProgram } = { ...wx, ...(wx?.miniProgram as object) } as { exitMiniProgram?: Exit }
  return typeof exitMiniProgram === 'function' ? exitMiniProgram : undefined
}
