import { computed, onScopeDispose, ref } from 'vue'
import { getAiTextProgress, startAiText } from '@/core/calls/ai-texts'
import { failureText } from '@/core/format/failure-text'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import type { AiTool } from './tools'

/** A text that the AI writes, or has written, from the answers in the form. */
export interface WrittenText {
  /** Missing until the AI has started. */
  id?: Id
  text: string
  /** "interrupted" if its progress can't be loaded, "incomplete" if the AI has stopped early, "failed" if there is no text. */
  state: 'starting' | 'writing' | 'interrupted' | 'incomplete' | 'failed' | 'finished'
  /** The user's rating; 0 if there is none. */
  stars: number
}

/** In milliseconds. */
const readInterval = 1000
const mostFailures = 4

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** The texts that the AI has written since the form was filled in. The user can have several written and choose one. */
export function useTextWriter({ id: templateId, type, typeName }: Pick<AiTool, 'id' | 'type' | 'typeName'>) {
  const texts = ref<WrittenText[]>([])
  const place = ref(0)
  const shown = computed<WrittenText | undefined>(() => texts.value[place.value])
  const isBusy = computed(() => texts.value.some(({ state }) => state === 'starting' || state === 'writing'))

  /** Changes when the user discards the text that is being written: late responses about it are then ignored. */
  let run = 0

  /** Has a text written. One that the AI is still writing is discarded. */
  async function write(templateContent: string) {
    const current = ++run
    const earlier = texts.value.filter(({ text, state }) => text && state !== 'writing')
    texts.value = [...earlier, { text: '', state: 'starting', stars: 0 }]
    place.value = earlier.length
    const text = texts.value[place.value]!
    const { id: userId, shopId } = metadata.getMuser()
    try {
      const started = contentOf(await startAiText({ userId, shopId: shopId || undefined, templateId, type, typeName, templateContent }))
      if (current !== run) return
      if (!started?.id) throw started
      text.id = started.id
    } catch (reason) {
      if (current !== run) return
      text.state = 'failed'
      return message.error(failureText(reason, '生成失败，请重新生成'))
    }
    await follow(text)
  }

  /** Shows the text while it grows. */
  async function follow(text: WrittenText) {
    const current = run
    text.state = 'writing'
    for (let failures = 0; failures < mostFailures; await wait(readInterval * (failures + 1))) {
      if (current !== run) return
      try {
        const { status, content } = contentOf(await getAiTextProgress(text.id!))
        if (current !== run) return
        failures = 0
        text.text = content.filter(part => part.message).at(-1)?.message ?? text.text
        if (status === 'PROGRESS') continue
        text.state = !text.text ? 'failed' : status === 'FAIL' ? 'incomplete' : 'finished'
        return
      } catch (reason) {
        if (current !== run) return
        if (++failures === 1) message.error(failureText(reason, '当前网络异常，请检查您的网络设置！'))
      }
    }
    if (current === run) text.state = 'interrupted'
  }

  /** Continues to load a text whose progress couldn't be loaded. */
  const resume = () => shown.value && follow(shown.value)

  function clear() {
    run++
    texts.value = []
    place.value = 0
  }
  onScopeDispose(clear)

  /** Updates a text that was rated elsewhere. */
  function markRated(id: Id, stars: number) {
    for (const text of texts.value) if (text.id === id) text.stars = stars
  }

  return { texts, place, shown, isBusy, write, resume, clear, markRated }
}
