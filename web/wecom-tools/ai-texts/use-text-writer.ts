import { computed, onScopeDispose, ref } from 'vue'
import { wait } from '@/runtime/wait'
import { getAiTextProgress, startAiText } from '../calls/ai-texts'
import { failureText } from '@/core/format/failure-text'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import type { AiTool } from './tools'

interface WrittenText {
  id?: Id
  text: string
  /** "interrupted": its progress can't be loaded. "incomplete": the AI stopped early. "failed": there is no text. */
  state: 'starting' | 'writing' | 'interrupted' | 'incomplete' | 'failed' | 'finished'
  stars: number
}

/** Milliseconds between two requests for the progress of a text. */
const progressInterval = 1000
const maxFailures = 4

/** Lets the AI write texts from the answers in the form. The user can request several texts and choose one. */
export function useTextWriter({ id: templateId, type, typeName }: Pick<AiTool, 'id' | 'type' | 'typeName'>) {
  const texts = ref<WrittenText[]>([])
  const shownIndex = ref(0)
  const shown = computed<WrittenText | undefined>(() => texts.value[shownIndex.value])
  const isBusy = computed(() => texts.value.some(({ state }) => state === 'starting' || state === 'writing'))

  /** Increased when a text is discarded, so that late responses about that text are ignored. */
  let run = 0

  /**
   * Lets the AI write another text, and discards a text that is still being written. Never rejects: errors are shown, and the `state` of
   * the text says whether it is complete.
   */
  async function write(templateContent: string) {
    const current = ++run
    const earlier = texts.value.filter(({ text, state }) => text && state !== 'writing')
    texts.value = [...earlier, { text: '', state: 'starting', stars: 0 }]
    shownIndex.value = earlier.length
    const text = texts.value[shownIndex.value]!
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
    await loadProgress(text)
  }

  async function loadProgress(text: WrittenText) {
    const current = run
    text.state = 'writing'
    for (let failures = 0; failures < maxFailures; await wait(progressInterval * (failures + 1))) {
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

  const resume = () => shown.value && loadProgress(shown.value)

  function clear() {
    run++
    texts.value = []
    shownIndex.value = 0
  }
  onScopeDispose(clear)

  function markRated(id: Id, stars: number) {
    for (const text of texts.value) if (text.id === id) text.stars = stars
  }

  return { texts, shownIndex, shown, isBusy, write, resume, clear, markRated }
}
