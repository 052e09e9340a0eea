import type { EpochMs, Id } from '@/core/wire'
import { perSalon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

/** How the AI writes a text. */
export interface Writing {
  /** Characters per second. */
  speed: number
  /** Stops in the middle of the text. */
  breaksOff?: boolean
}

export interface StoredAiText extends Writing {
  id: Id
  userId: Id
  type: string
  typeName?: string
  /** What it is written from. */
  answers: string
  /** Whether the app has asked for its progress. */
  isRead?: boolean
  /** The whole text, also while the AI is still writing it. */
  text: string
  createTs: EpochMs
  /** 100 for each star. */
  score?: number
  feedback?: string
}

export const aiTextsOf = perSalon(({ id }) => ({
  texts: new Table<StoredAiText>(firstId(id)),
  /** Set by a control: how the next text is written. */
  next: undefined as Partial<Writing & { text: string }> | undefined,
}))

/** The part of a text that the AI has written so far, and whether it continues. */
export function progressOf({ text, createTs, speed, breaksOff }: StoredAiText) {
  const length = breaksOff ? Math.ceil(text.length / 2) : text.length
  const written = Math.min(length, Math.floor(((Date.now() - createTs) / 1000) * speed))
  return { content: text.slice(0, written), isWriting: written < length, hasFailed: breaksOff && written === length }
}
