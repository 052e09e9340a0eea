import type { EpochMs, Id } from '@/core/wire'
import { perSalon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

export const usualSpeed = 40

/** Behaviour of the simulated AI while it writes a text. Tests can change it. */
export interface Writing {
  /** How many characters the AI writes per second. */
  speed: number
  /** Whether the simulated AI stops with an error after half of the text. */
  breaksOff?: boolean
}

export interface StoredAiText extends Writing {
  id: Id
  userId: Id
  type: string
  typeName?: string
  /** The employee's answers to the questions of the template. */
  answers: string
  /** Whether the app has loaded the text. */
  isRead?: boolean
  /** The whole text, even while the AI is still writing. */
  text: string
  createTs: EpochMs
  /** The rating: 100 for each star. */
  score?: number
  feedback?: string
}

export const aiTextsOf = perSalon(({ id }) => ({
  texts: new Table<StoredAiText>(firstId(id)),
  /** How the simulated AI answers the next request, and with which text, if a test has set this. */
  next: undefined as Partial<Writing & { text: string }> | undefined,
}))

export function calculateProgress({ text, createTs, speed, breaksOff }: StoredAiText) {
  const length = breaksOff ? Math.ceil(text.length / 2) : text.length
  const written = Math.min(length, Math.floor(((Date.now() - createTs) / 1000) * speed))
  return { content: text.slice(0, written), isWriting: written < length, hasFailed: breaksOff && written === length }
}
