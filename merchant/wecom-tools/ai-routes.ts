import type {
  deleteAiTexts,
  getAiTemplates,
  getAiText,
  getAiTextProgress,
  getAiTexts,
  rateAiText,
  startAiText,
} from '@/wecom-tools/calls/ai-texts'
import type { Id } from '@/core/wire'
import { aiTextRating, aiTextsToDelete, newAiText } from '@/wecom-tools/records/ai-text'
import type { Routes, StaffCall } from '../api'
import { found, ok, page, Refusal } from '../replies'
import { aiTemplates, composeText } from './ai-templates'
import { aiTextsOf, calculateProgress, usualSpeed } from './ai-texts'

export const aiRoutes: Routes = ({ forStaff }) => {
  function findOwnText({ salon, me }: Pick<StaffCall, 'salon' | 'me'>, id: unknown) {
    const text = found(aiTextsOf(salon).texts.get(Number(id)))
    if (text.userId !== me.id) throw new Refusal('AUTHORITY_FAIL', '您没有查看权限')
    return text
  }

  forStaff<typeof getAiTemplates>('GET /user/{merchantId}/ai_template', () => ok(aiTemplates))

  forStaff<typeof startAiText>('POST /user/{merchantId}/ai_dialogue', newAiText, ({ salon, me, body }) => {
    const template = found(aiTemplates.find(({ id }) => id === body.templateId))
    const store = aiTextsOf(salon)
    const answers = String(body.templateContent ?? '')
    const own = store.texts.where(each => each.userId === me.id && each.type === template.type)
    const { text, ...writing } = store.next ?? {}
    store.next = undefined
    const { type, typeName } = template
    const { id } = store.texts.add({
      userId: me.id,
      type,
      typeName,
      answers,
      text: text ?? composeText(template, answers, own.length),
      createTs: Date.now(),
      speed: usualSpeed,
      ...writing,
    })
    return ok({ id })
  })

  forStaff<typeof getAiTextProgress>('GET /user/{merchantId}/ai_dialogue/:id', call => {
    const text = findOwnText(call, call.id)
    text.isRead = true
    const { content, isWriting, hasFailed } = calculateProgress(text)
    const status = isWriting ? 'PROGRESS' : hasFailed ? 'FAIL' : 'SUCCESS'
    return ok({ status, content: content ? [{ message: content }] : [] })
  })

  forStaff<typeof getAiTexts>('GET /user/{merchantId}/ai_dialogue', ({ salon, me, query }) => {
    const own = aiTextsOf(salon)
      .texts.where(({ userId, type }) => userId === me.id && type === query.type)
      .reverse()
    const { content, count } = page(own, query)
    return ok(
      content.map(text => {
        const { id, typeName, createTs } = text
        return { id, typeName, createTs, content: calculateProgress(text).content }
      }),
      { count },
    )
  })

  forStaff<typeof deleteAiTexts>('DELETE /user/{merchantId}/ai_dialogue', aiTextsToDelete, call => {
    const { salon, me, body } = call
    const { texts } = aiTextsOf(salon)
    const { id, type } = body as { id?: Id; type?: string }
    if (!id && !type) throw new Refusal('INVALID_PARAMS', '请选择要删除的文案')
    if (id && texts.has(id)) findOwnText(call, id)
    for (const text of texts.where(each => each.userId === me.id && (id ? each.id === id : each.type === type))) texts.delete(text.id)
    return ok(null, { message: '删除成功' })
  })

  forStaff<typeof getAiText>('GET /user/{merchantId}/dialogue_detail/:id', call => {
    const text = findOwnText(call, call.id)
    return ok({ content: calculateProgress(text).content, score: text.score ?? null })
  })

  forStaff<typeof rateAiText>('POST /user/{merchantId}/dialogue_evaluate', aiTextRating, call => {
    const { dialogueId, score, content } = call.body
    const text = findOwnText(call, dialogueId)
    const isValid = typeof score === 'number' && score >= 50 && score <= 500 && score % 50 === 0
    if (!isValid) throw new Refusal('INVALID_PARAMS', '请选择评分')
    Object.assign(text, { score, feedback: content })
    return ok(null, { message: '评价成功' })
  })
}
