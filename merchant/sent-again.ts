import type { EpochMs, Id } from '@/core/wire'
import { minute } from './salon/time'

interface Text {
  content: string
  imgs?: string[]
}

/** Whether the user has sent the same text within the last minute. The app repeats a request if its response was lost. */
export const isSentAgain = (text: Text, me: { id: Id }, last?: Text & { createUser: { id?: Id }; createTs: EpochMs }) =>
  last?.createUser.id === me.id && last.createTs > Date.now() - minute
  && last.content === text.content && String(last.imgs) === String(text.imgs)
