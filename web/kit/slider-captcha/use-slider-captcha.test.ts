import { expect, test, vi } from 'vitest'
import { provideStandIns } from '@/core/test-services'
import { useSliderCaptcha } from './use-slider-captcha'

test('a puzzle that the user has asked for isn’t replaced after a wrong answer to the previous one', async () => {
  vi.useFakeTimers()
  let puzzles = 0
  provideStandIns({
    request: async ({ url }: { url: string }) =>
      url.includes('check') ? { code: 'FAIL' } : { code: 'SUCCESS', content: { token: `puzzle ${++puzzles}`, picture: '', piece: '' } },
  } as never)
  const { captcha, step, verdict, restart, checkPiecePosition } = useSliderCaptcha(() => undefined)
  await restart()
  step.value = 500
  await checkPiecePosition()
  expect(verdict.value).toBe('wrong')
  await restart()
  step.value = 300
  await vi.runAllTimersAsync()
  expect([captcha.value!.token, step.value]).toEqual(['puzzle 2', 300])
  vi.useRealTimers()
})
