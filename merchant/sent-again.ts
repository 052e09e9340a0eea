import type { EpochMs, Id } from '@/core/wire'
import { minute } from './salon/time'

interface Text {
  content: string
  imgs?: string[]
}

/** Whether she wrote the same a moment ago, word for word: the answer was lost, and the request has come again. */
export const isSentAgain = (text: Text, me: { id: Id }, last?: Text & { createUser: { id?: Id }; createTs: EpochMs }) =>
  last?.createUser.id === me.id && last.createTs > Date.now() - minute
  && last.content === text.content && String(last.imgs) === String(text.imgs)
