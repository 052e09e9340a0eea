// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createBus } from '../bus'
import { testPhone } from '../phone-kit/test-phone'
import { provideShell } from '../services'
import { createContainer } from './container'
import { entryOptions, secondPageOptions, type ContainerOptions } from './options'

const packagePage = '/hybrid/html/dist/index.html'
const tap = { title: '待办', content: '新的待办', payload: '{"module":"ACTION","forwardFromBackend":true}' }

function start(options: ContainerOptions = entryOptions, phone = testPhone()) {
  provideShell({ phone, bus: createBus(), config: { appid: 'qyr_app_CRM', upgradeServerUrl: '', defaultShareUrl: '' } })
  const container = createContainer(options)
  container.mount(document.createElement('div'))
  const { onPost } = vi.mocked(phone.webViews.open).mock.calls[0]![1]!
  return {
    phone,
    container,
    /** Posts as a page does, and waits for the answer. */
    async post(data: unknown, from = packagePage) {
      onPost!(data === undefined ? [] : [data], from)
      await vi.advanceTimersByTimeAsync(0)
    },
    /** What the page was told, as the calls it saw. */
    heard: () => phone.view.run.mock.calls.map(([script]: string[]) => script),
  }
}

const notification = (fields: object) =>
  `triggerPushNotificationEvent&&triggerPushNotificationEvent(${JSON.stringify(fields)})`

describe('container', () => {
  beforeEach(() => {
    vi.useFakeTimers()
    vi.spyOn(console, 'log').mockImplementation(() => {})
    return () => vi.useRealTimers()
  })

  it('answers a request under its uid, with "success" for an empty outcome, and a failure without data', async () => {
    const { post, heard } = start()
    await post({ event: 'hideLoading', uid: '1' })
    await post({ event: 'changeAppInfo', uid: '2', params: {} })
    expect(heard()).toEqual([
      'getHostMsg({"data":"success","uid":"1","event":"event-call","keepalive":false})',
      'getHostMsg({"uid":"2","event":"event-call"})',
    ])
  })

  it('serves installed pages only, and says which event it does not know', async () => {
    const { phone, post, heard } = start()
    await post({ event: 'getAppInfo', uid: '1' }, 'https://elsewhere.example/hybrid/html/dist/index.html')
    await post({ event: 'getAppInfo', uid: '2' }, '/static/start.html')
    await post(undefined)
    await post({ event: 'watchPush', uid: '3' })
    await post({ event: 'toString', uid: '4' })
    await post({ action: 'message' })
    expect(heard()).toEqual([])
    expect(vi.mocked(phone.dialogs.alert).mock.calls.flat()).toEqual(['Unknown Event: watchPush', 'Unknown Event: toString'])
    expect(phone.dialogs.toast).toHaveBeenCalledWith('message')
  })

  it.each([
    ['restarts for who comes back to a new package that has not mounted', true, 1],
    ['takes an older web app, which never says that, for mounted once it has loaded', undefined, 0],
  ])('%s', async (_name, saysMounted, restarts) => {
    const { phone, container, post } = start()
    await phone.files.write('_www/hybrid/html/new/index.html', '<body>')
    await phone.files.write('_www/hybrid/html/new/Info.txt', JSON.stringify({ id: 'qyr_app_CRM', version: '2', saysMounted }))
    phone.storage.set('mappc.next_package_dir', 'new')
    await container.startMApp()
    await post({ event: 'init' })
    container.showOnFront()
    await post({ event: 'mounted' })
    container.showOnFront()
    expect(phone.app.restart).toHaveBeenCalledTimes(restarts)
  })

  it('keeps pushes until three seconds after the page has reported, in their order', async () => {
    const { phone, container, post, heard } = start()
    phone.push.arrives({ title: '1', payload: 'no JSON', force_notification: false })
    await post({ event: 'init' })
    await vi.advanceTimersByTimeAsync(1000)
    phone.push.arrives({ title: '2\u2028' })
    container.backButtonPressed()
    const [init, ...others] = heard()
    expect(JSON.parse(init!.slice('getHostMsg('.length, -1))).toMatchObject({
      event: 'init',
      data: { uuid: 'test-device', appid: 'qyr_app_CRM', version: '', customized: {}, safeAreaInsets: { top: 24 } },
    })
    expect(others).toEqual(['triggerBackButtonPressed&&triggerBackButtonPressed()'])
    await vi.advanceTimersByTimeAsync(2000)
    expect(heard().slice(2)).toEqual([
      notification({ title: '1', extra: {}, from: 0 }),
      notification({ title: '2\u2028', from: 1 }).replace('\u2028', '\\u2028'),
    ])
  })

  it('shows a push as a notification while nobody looks, and hands over the tap on it', async () => {
    const { phone, container, post, heard } = start()
    await post({ event: 'init' })
    await vi.advanceTimersByTimeAsync(3000)
    container.hideInBackground()
    phone.push.arrives({ title: '待办', payload: { soundUrl: 'https://x.example/1.mp3' } })
    expect(phone.push.notify).toHaveBeenCalledWith(expect.objectContaining({
      payload: { soundUrl: 'https://x.example/1.mp3', forwardFromBackend: true },
      channel: 'saas_push_channel',
      delaySeconds: 1,
    }))
    expect(phone.player.playInBackground).not.toHaveBeenCalled()
    phone.push.arrives(tap)
    expect(heard().at(-1)).toBe(notification({ title: '待办', text: '新的待办', extra: JSON.parse(tap.payload), from: 1 }))
  })

  it('tells the page of a new push address, but not of the first one', async () => {
    const first = start()
    await first.post({ event: 'init' })
    const changed = start(entryOptions, first.phone.start({ push: { clientId: async () => 'new "id"' } }))
    await changed.post({ event: 'init' })
    await vi.advanceTimersByTimeAsync(3000)
    expect(first.heard()).toHaveLength(1)
    expect(changed.heard().at(-1)).toBe('triggerPushTokenChanged&&triggerPushTokenChanged("new \\"id\\"")')
  })

  it.each([
    ['entry page', entryOptions, 2, 0],
    ['second page', secondPageOptions, 0, 1],
  ])('plays voice messages as the %s does', (_name, options, inBackground, alone) => {
    const { phone } = start(options)
    for (const opens of [false, true]) {
      phone.push.arrives({ force_notification: opens, payload: { soundUrl: 'https://x.example/1.mp3', volume: 0.5 } })
    }
    expect(phone.player.playInBackground).toHaveBeenCalledTimes(inBackground)
    expect(phone.player.play).toHaveBeenCalledTimes(alone)
  })
})
