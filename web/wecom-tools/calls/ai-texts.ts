import {
  aiTemplate,
  aiText,
  aiTextDetail,
  aiTextProgress,
  type AiTemplate,
  type AiText,
  type AiTextDetail,
  type AiTextProgress,
  type aiTextRating,
  type NewAiText,
} from '../records/ai-text'
import { read, write } from '@/core/request/calls'
import { list, type RecordOf } from '@/core/request/shape'
import type { Id, Paging } from '@/core/wire'

export const getAiTemplates = read<void, AiTemplate[]>('GET /user/{merchantId}/ai_template', { returns: list(aiTemplate) })

/** Asks the AI to write a text. `getAiTextProgress` returns what it has written so far. */
export const startAiText = write<NewAiText, { id?: Id } | null>('POST /user/{merchantId}/ai_dialogue', { changes: 'aiText' })
export const getAiTextProgress = read<Id, AiTextProgress>('GET /user/{merchantId}/ai_dialogue/:id', { returns: aiTextProgress })

export const getAiTexts = read<{ userId?: Id; type: string } & Paging, AiText[]>('GET /user/{merchantId}/ai_dialogue', {
  returns: list(aiText),
})
/** Deletes one text (`id`), or all texts that the user has had written with a template (`type`). */
export const deleteAiTexts = write<{ id: Id } | { type: string; userId?: Id }, null>('DELETE /user/{merchantId}/ai_dialogue', {
  asBody: true,
  changes: 'aiText',
})

export const getAiText = read<Id, AiTextDetail>('GET /user/{merchantId}/dialogue_detail/:id', { returns: aiTextDetail })
export const rateAiText = write<RecordOf<typeof aiTextRating>, null>('POST /user/{merchantId}/dialogue_evaluate')
