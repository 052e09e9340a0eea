import { ref } from 'vue'
import { checkCaptcha, getCaptcha } from '@/core/calls/account'
import { failureText } from '@/core/format/failure-text'
import { useLatest } from '@/kit/requests/use-latest'

export const steps = 1000

const readingTime = { right: 700, wrong: 1800 }

async function fetchCaptcha() {
  const reply = await getCaptcha()
  if (reply.code !== 'SUCCESS' || !reply.content) throw reply
  return reply.content
}

/**
 * A puzzle that proves that the user is human. The slider sets `step`, and calls `checkPiecePosition` when the user lets it go.
 */
export function useSliderCaptcha(onPassed: (captchaVerification: string) => void) {
  const { answer: captcha, failure, load } = useLatest(fetchCaptcha)
  const step = ref(0)
  const verdict = ref<'' | 'asking' | 'right' | 'wrong'>('')
  const reason = ref('')

  async function showNewCaptcha() {
    await load()
    step.value = 0
    verdict.value = reason.value = ''
  }

  /**
   * Asks the server whether the position is right. If it is wrong or the request fails, `reason` says why, and a new puzzle follows. If the
   * user asks for another puzzle in the meantime, the result is ignored.
   */
  async function checkPiecePosition() {
    if (!captcha.value || verdict.value || !step.value) return
    verdict.value = 'asking'
    const { token } = captcha.value
    const isReplaced = () => captcha.value?.token !== token
    const reply = await checkCaptcha({ token, place: step.value / steps }).catch(failed => failed)
    const proof: string | undefined = reply.code === 'SUCCESS' && reply.content?.captchaVerification
    if (isReplaced()) return
    verdict.value = proof ? 'right' : 'wrong'
    reason.value = proof ? '' : failureText(reply, '验证失败，请重试')
    setTimeout(() => {
      if (!isReplaced()) void (proof ? onPassed(proof) : showNewCaptcha())
    }, readingTime[verdict.value])
  }

  return { captcha, failure, step, verdict, reason, restart: showNewCaptcha, checkPiecePosition }
}
