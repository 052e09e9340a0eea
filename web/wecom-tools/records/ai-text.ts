import { id, list, needed, nullable, number, optional, shape, text, time, type RecordOf } from '@/core/request/shape'
import type { YesNo } from '@/core/wire'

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
export interface AiTemplate extends RecordOf<typeof aiTemplate> {}
export const aiTemplate = shape({
  id,
  type: text,
  typeName: optional(text),
  /** "PLATFORM" for posts on social media. All other templates are for messages to customers. */
  module: optional(text),
  /** The questions: a list of `AiTemplateField` as JSON text. */
  template: text,
})

export interface AiTextProgress extends RecordOf<typeof aiTextProgress> {}
export const aiTextProgress = shape({
  /** "PROGRESS" until the text is complete. */
  status: optional(text),
  /** The text. Each element contains the whole text that was written up to then, so only the last one counts. */
  content: list(shape({ message: optional(text) })),
})

export interface AiText extends RecordOf<typeof aiText> {}
export const aiText = shape({ id, content: text, createTs: optional(time), typeName: optional(text) })

export interface AiTextDetail extends RecordOf<typeof aiTextDetail> {}
export const aiTextDetail = shape({
  content: text,
  /** The user's rating of the text: 100 for one star, 500 for five. */
  score: nullable(number),
})

export interface NewAiText extends RecordOf<typeof newAiText> {}
export const newAiText = shape({
  userId: optional(id),
  shopId: optional(id),
  templateId: id,
  type: text,
  typeName: optional(text),
  /** The user's answers: "title:answer", separated by commas. */
  templateContent: text,
})

/** Selects the AI texts to delete: the one with this `id`, or all texts of this `type` that were written for the user. */
export const aiTextsToDelete = shape({ id: optional(id), type: optional(text), userId: optional(id) })

/** A user's rating of an AI text. `score` is 100 for one star and 500 for five, `content` is the user's comment. */
export const aiTextRating = shape({
  userId: optional(id),
  shopId: optional(id),
  dialogueId: id,
  score: needed(number),
  content: optional(text),
})
