import {
  aiTemplate,
  aiText,
  aiTextDetail,
  aiTextProgress,
  type AiTemplate,
  type AiText,
  type AiTextDetail,
  type AiTextProgress,
} from '../records/ai-text'
import { read, write } from '@/core/request/calls'
import { list } from '@/core/request/shape'
import type { Id, Paging } from '@/core/wire'

export const getAiTemplates = read<void, AiTemplate[]>('GET /user/{merchantId}/ai_template', { returns: list(aiTemplate) })

export interface NewAiText {
  userId?: Id
  shopId?: Id
  templateId: Id
  type: string
  typeName?: string
  /** The user's answers: "title:answer", separated by commas. */
  templateContent: string
}
/** Starts the writing of a text by the AI. `getAiTextProgress` returns the text while it is being written. */
export const startAiText = write<NewAiText, { id?: Id } | null>('POST /user/{merchantId}/ai_dialogue', { changes: 'aiText' })
export const getAiTextProgress = read<Id, AiTextProgress>('GET /user/{merchantId}/ai_dialogue/:id', { returns: aiTextProgress })

export const getAiTexts = read<{ userId?: Id; type: string } & Paging, AiText[]>('GET /user/{merchantId}/ai_dialogue', {
  returns: list(aiText),
})
/** Deletes one text, or all texts that were written with a template. */
export const deleteAiTexts = write<{ id: Id } | { type: string; userId?: Id }, null>('DELETE /user/{merchantId}/ai_dialogue', {
  asBody: true,
  changes: 'aiText',
})

export const getAiText = read<Id, AiTextDetail>('GET /user/{merchantId}/dialogue_detail/:id', { returns: aiTextDetail })
/** Rates a text. `score` is 100 for one star and 500 for five, `content` is the user's comment. */
export const rateAiText = write<{ userId?: Id; shopId?: Id; dialogueId: Id; score: number; content?: string }, null>(
  'POST /user/{merchantId}/dialogue_evaluate',
)
