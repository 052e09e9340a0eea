import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'

/** A question that the AI needs answered to write a text. */
export interface AiTemplateField {
  name?: string
  required?: YesNo
  /** "radio" allows one of the options in `value`, anything else several. */
  type?: string
  /** The options; without any, the answer is typed. */
  value?: string[] | null
  /** The greatest number of characters. */
  length?: number
}

/** A kind of text that the AI can write. */
export interface AiTemplate {
  id: Id
  /** A code such as "BIRTH". */
  type: string
  typeName?: string
  /** "PLATFORM" for posts on other platforms; all others are messages to customers. */
  module?: string
  /** JSON text of a list of `AiTemplateField`. */
  template: string
}
export const aiTemplate = shape<AiTemplate>({ id: number, type: text, template: text }, { typeName: text, module: text })

/** How far the AI has got with a text. */
export interface AiTextProgress {
  /** "PROGRESS" while the AI is writing. */
  status?: string
  /** Each part contains the whole text so far. */
  content: { message?: string }[]
}
export const aiTextProgress = shape<AiTextProgress>({ content: list(shape({}, { message: text })) }, { status: text })

/** A text that the AI has written. */
export interface AiText {
  id: Id
  content: string
  createTs?: EpochMs
  typeName?: string
}
export const aiText = shape<AiText>({ id: number, content: text }, { createTs: time, typeName: text })

export interface AiTextDetail {
  content: string
  /** The user's rating: 100 for each star. */
  score?: number | null
}
export const aiTextDetail = shape<AiTextDetail>({ content: text }, { score: number })

