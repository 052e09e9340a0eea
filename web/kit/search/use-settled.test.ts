import { effectScope, nextTick, ref, watch } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useSettled } from './use-settled'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('copies the text once after a pause, and not while characters are composed', async () => {
  const typed = ref('')
  const settled = ref('')
  const { isWriting } = effectScope().run(() => useSettled(typed, settled))!
  const asked: string[] = []
  watch(settled, text => asked.push(text))
  const pass = async (time: number) => {
    await nextTick()
    await vi.advanceTimersByTimeAsync(time)
  }

  typed.value = '王'
  await pass(200)
  isWriting.value = true
  await pass(2000)
  isWriting.value = false
  typed.value = '王小'
  await pass(200)
  expect(asked).toEqual([])
  await pass(200)
  typed.value = '王小 '
  await pass(1000)
  expect(asked).toEqual(['王小'])

  typed.value = ''
  await pass(0)
  expect(asked).toEqual(['王小', ''])

  settled.value = '李'
  await pass(1000)
  expect([typed.value, asked.length]).toEqual(['李', 3])
})
