// @vitest-environment happy-dom
import { createApp, h, nextTick, type SetupContext } from 'vue'
import { expect, test, vi } from 'vitest'
import ATimePicker from './a-time-picker.vue'

vi.mock('../picker/picker-sheet.vue', () => ({
  default: (_: object, { slots, emit }: SetupContext<['confirm']>) => [slots.default?.(), h('button', { onClick: () => emit('confirm') })],
}))

const day = new Date(2030, 4, 6)
const hours = Array.from({ length: 12 }, (_, index) => 10 + index)

/** Opens a picker with 11:00 to 12:45, and returns its element and a function that removes it. */
function openPicker(onSelected?: (times: unknown) => void) {
  const app = createApp({
    render: () =>
      h(ATimePicker, {
        show: true,
        type: 'two',
        hours,
        day,
        minuteStep: 15,
        opening: { start: '10:00', end: '21:00' },
        current: { start: '11:00', end: '12:45' },
        onSelected,
      }),
  })
  const root = document.createElement('div')
  app.mount(root)
  return { root, close: () => app.unmount() }
}

async function chooseTimes(...turns: string[]) {
  let chosen: unknown
  const { root, close } = openPicker(times => (chosen = times))
  for (const turn of turns) {
    const [label, key] = turn.split(' ')
    root.querySelector(`[aria-label^="${label}"]`)!.dispatchEvent(new KeyboardEvent('keydown', { key }))
    await nextTick()
  }
  root.querySelector('button')!.click()
  close()
  return chosen
}

test('the name of each wheel says what it is for', () => {
  const { root, close } = openPicker()
  const names = [...root.querySelectorAll('[role="spinbutton"]')].map(wheel => wheel.getAttribute('aria-label'))
  close()
  expect(names).toEqual(['开始时间，时', '开始时间，分', '结束时间，时', '结束时间，分'])
})

const later = (steps: number) => Array<string>(steps).fill('开始时间 ArrowDown')

test.each([
  { what: 'the end moves with the start', turns: later(1), times: { start: '12:00', end: '13:45' } },
  { what: 'the end is at most the closing time', turns: later(9), times: { start: '20:00', end: '21:00' } },
  { what: 'the end returns with the start', turns: [...later(5), '开始时间 PageUp'], times: { start: '11:00', end: '12:45' } },
  { what: 'a chosen end stays', turns: ['结束时间 ArrowDown', ...later(1)], times: { start: '12:00', end: '13:45' } },
  {
    what: 'a chosen duration stays if the start passes the end',
    turns: [...later(3), '结束时间 ArrowDown', ...later(3)],
    times: { start: '17:00', end: '19:45' },
  },
])('$what', async ({ turns, times }) => expect(await chooseTimes(...turns)).toEqual(times))
