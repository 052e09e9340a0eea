import { read, write } from '../request/calls'
import type { Id } from '../wire'
import { nothing } from './convert'

export const getAiTemplates = read('GET /user/{merchantId}/ai_template')
export const createAiDialogue = write('POST /user/{merchantId}/ai_dialogue')
export const getAiDialogues = read('GET /user/{merchantId}/ai_dialogue')
export const getAiDialogue = read<{ id: Id }>('GET /user/{merchantId}/ai_dialogue/:id', { sends: nothing })
export const getDialogueDetail = read<{ id: Id }>('GET /user/{merchantId}/dialogue_detail/:id', { sends: nothing })
/** Deletes one text, or all that a person had written of a type. */
export const deleteAiDialogues = write<{ id: Id } | { type: string; userId: Id }>(
  'DELETE /user/{merchantId}/ai_dialogue',
  { asBody: true },
)
export const evaluateDialogue = write('POST /user/{merchantId}/dialogue_evaluate')
