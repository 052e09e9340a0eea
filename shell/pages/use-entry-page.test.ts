import { beforeEach, expect, it, vi } from 'vitest'
import { testPhone } from '../phone-kit/test-phone'
import { provideShell } from '../services'
import { useEntryPage } from './use-entry-page'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'log').mockImplementation(() => {})
  return () => vi.useRealTimers()
})

const url = 'https://x.example/app.apk'

it.each<[string, () => Promise<object>, { started: number[]; restarted?: number }]>([
  ['no upgrade', async () => ({}), { started: [0] }],
  [
    'a failed check',
    async () => {
      throw new Error('no network')
    },
    { started: [0] },
  ],
  ['a check without an end', () => new Promise(() => {}), { started: [3000] }],
  ['a silent upgrade', async () => ({ url, silent: true }), { started: [], restarted: 1000 }],
  ['an upgrade with a popup', async () => ({ url }), { started: [2000] }],
  ['an upgrade of the whole app', async () => ({ url, code: 102 }), { started: [7000] }],
])('starts the container after the upgrade check: %s', async (_name, checkUpgrade, expected) => {
  const began = Date.now()
  const at = (times: number[]) => () => void times.push(Date.now() - began)
  const started: number[] = []
  const restarted: number[] = []
  provideShell({ phone: testPhone({ app: { checkUpgrade, restart: at(restarted) } }) })
  const { load, life } = useEntryPage({
    startMApp: async () => at(started)(),
    showOnFront: () => {},
    hideInBackground: () => {},
    backButtonPressed: () => {},
  })

  life.shown!()
  void load()
  await vi.advanceTimersByTimeAsync(2000)
  life.shown!()
  await vi.advanceTimersByTimeAsync(10_000)
  life.shown!()
  expect({ started, ...(restarted.length && { restarted: restarted[0] }) }).toEqual(expected)
})
