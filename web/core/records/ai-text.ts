import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'

export interface AiTemplateField {
  name?: string
  required?: YesNo
  /** "radio" if the user can choose one option, any other value if several. */
  type?: string
  /** The options to choose from. Without options, the user types the answer. */
  value?: string[] | null
  length?: number
}

/** A kind of text that the AI can write, such as a birthday greeting. */
export interface AiTemplate {
  id: Id
  type: string
  typeName?: string
  /** "PLATFORM" for posts on social media. All other templates are for messages to customers. */
  module?: string
  /** The questions: a list of `AiTemplateField` as JSON text. */
  template: string
}
export const aiTemplate = shape<AiTemplate>({ id: number, type: text, template: text }, { typeName: text, module: text })

export interface AiTextProgress {
  /** "PROGRESS" until the text is complete. */
  status?: string
  /** The text. Each element contains the whole text that was written up to then, so only the last one counts. */
  content: { message?: string }[]
}
export const aiTextProgress = shape<AiTextProgress>({ content: list(shape({}, { message: text })) }, { status: text })

export interface AiText {
  id: Id
  content: string
  createTs?: EpochMs
  typeName?: string
}
export const aiText = shape<AiText>({ id: number, content: text }, { createTs: time, typeName: text })

export interface AiTextDetail {
  content: string
  /** The user's rating of the text: 100 for one star, 500 for five. */
  score?: number | null
}
export const aiTextDetail = shape<AiTextDetail>({ content: text }, { score: number })

