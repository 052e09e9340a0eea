// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createBus } from '../bus'
import { testPhone } from '../phone-kit/test-phone'
import { provideShell } from '../services'
import { createContainer } from './container'
import { entryOptions, secondPageOptions, type ContainerOptions } from './options'

const packagePage = '/hybrid/html/dist/index.html'
/**
 * What arrives when the user taps a notification. The payload is JSON text here, and
 * `forwardFromBackend` marks it as a notification that the app itself has shown.
 */
const tap = { title: '待办', content: '新的待办', payload: '{"module":"ACTION","forwardFromBackend":true}' }

/**
 * Mounts a container on a simulated phone and returns what the tests need to act as its page. The
 * shell's services are provided first, because the container's code takes the phone from them.
 */
function start(options: ContainerOptions = entryOptions, phone = testPhone()) {
  provideShell({ phone, bus: createBus(), config: { appid: 'qyr_app_CRM', upgradeServerUrl: '', defaultShareUrl: '' } })
  const container = createContainer(options)
  container.mount(document.createElement('div'))
  // Mounting opens the web view. The options of that call contain the callback through which a
  // real page would post its messages.
  const { onPost } = vi.mocked(phone.webViews.open).mock.calls[0]![1]!
  return {
    phone,
    container,
    /** Posts a message as the page does and waits for the response. */
    async post(data: unknown, from = packagePage) {
      onPost!(data === undefined ? [] : [data], from)
      // Handlers are asynchronous and the clock is simulated. Advancing it by zero lets pending
      // promises finish, so that the response is there when `post` returns.
      await vi.advanceTimersByTimeAsync(0)
    },
    sentScripts: () => phone.view.run.mock.calls.map(([script]: string[]) => script),
  }
}

/** Returns the script that passes a push notification to the page. */
const notification = (fields: object) => `triggerPushNotificationEvent&&triggerPushNotificationEvent(${JSON.stringify(fields)})`

describe('container', () => {
  beforeEach(() => {
    vi.useFakeTimers()
    vi.spyOn(console, 'log').mockImplementation(() => {})
    // Vitest runs the returned function after each test.
    return () => vi.useRealTimers()
  })

  it('responds with the request’s uid, "success" for an empty result, and no data after a failure', async () => {
    const { post, sentScripts } = start()
    await post({ event: 'hideLoading', uid: '1' })
    // Without any fields to change, this request fails. The page still gets a response with its
    // uid, so that it does not wait forever.
    await post({ event: 'changeAppInfo', uid: '2', params: {} })
    expect(sentScripts()).toEqual([
      'getHostMsg({"data":"success","uid":"1","event":"event-call","keepalive":false})',
      'getHostMsg({"uid":"2","event":"event-call"})',
    ])
  })

  it('only responds to installed pages and reports unknown events', async () => {
    const { phone, post, sentScripts } = start()
    // The path looks right, but the address has to begin with `/hybrid/html/`, so a page from
    // another host is refused. The next address is local but outside the packages.
    await post({ event: 'getAppInfo', uid: '1' }, 'https://elsewhere.example/hybrid/html/dist/index.html')
    await post({ event: 'getAppInfo', uid: '2' }, '/static/start.html')
    await post(undefined)
    await post({ event: 'watchPush', uid: '3' })
    // Every object inherits `toString`, so this name shows that inherited properties do not count
    // as events.
    await post({ event: 'toString', uid: '4' })
    await post({ action: 'message' })
    expect(sentScripts()).toEqual([])
    expect(vi.mocked(phone.dialogs.alert).mock.calls.flat()).toEqual(['Unknown Event: watchPush', 'Unknown Event: toString'])
    expect(phone.dialogs.toast).toHaveBeenCalledWith('message')
  })

  it.each([
    ['restarts when the user returns and the new package has not mounted', true, 1],
    ['treats a package that does not post "mounted" as mounted after "init"', undefined, 0],
  ])('%s', async (_name, saysMounted, restarts) => {
    // The new package is in place and chosen in the storage before `startMApp` loads it. With
    // `saysMounted`, the first return after "init" restarts the app, and the second return, after
    // "mounted", does not. Without it, "init" is enough and neither return restarts the app.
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

  it('queues push messages until three seconds after "init"', async () => {
    const { phone, container, post, sentScripts } = start()
    // Arrives before the page is ready and has to wait. Its payload is not JSON, so the page is
    // expected to get an empty `extra`.
    phone.push.receive({ title: '1', payload: 'no JSON', force_notification: false })
    await post({ event: 'init' })
    await vi.advanceTimersByTimeAsync(1000)
    phone.push.receive({ title: '2\u2028' })
    // The back button does not wait in the queue: its script follows directly after the response
    // to "init".
    container.backButtonPressed()
    const [init, ...others] = sentScripts()
    // Cuts off the call around the JSON. Only the listed fields are compared.
    expect(JSON.parse(init!.slice('getHostMsg('.length, -1))).toMatchObject({
      event: 'init',
      data: { uuid: 'test-device', appid: 'qyr_app_CRM', version: '', customized: {}, safeAreaInsets: { top: 24 } },
    })
    expect(others).toEqual(['triggerBackButtonPressed&&triggerBackButtonPressed()'])
    // Together with the 1000 ms above, this makes the three seconds. Both messages then arrive in
    // the order in which they were received.
    await vi.advanceTimersByTimeAsync(2000)
    expect(sentScripts().slice(2)).toEqual([
      notification({ title: '1', extra: {}, from: 0 }),
      notification({ title: '2\u2028', from: 1 }).replace('\u2028', '\\u2028'),
    ])
  })

  it('shows a push as a notification in the background and forwards the tap on it', async () => {
    const { phone, container, post, sentScripts } = start()
    await post({ event: 'init' })
    // Passes the waiting time after "init", so that the forwarded tap below is not queued.
    await vi.advanceTimersByTimeAsync(3000)
    container.hideInBackground()
    phone.push.receive({ title: '待办', payload: { soundUrl: 'https://x.example/1.mp3' } })
    // The container adds `forwardFromBackend` to the payload. This is how it can tell a later tap
    // from a new push.
    expect(phone.push.notify).toHaveBeenCalledWith(
      expect.objectContaining({
        payload: { soundUrl: 'https://x.example/1.mp3', forwardFromBackend: true },
        channel: 'saas_push_channel',
        delaySeconds: 1,
      }),
    )
    // In the background, the notification replaces the voice message.
    expect(phone.player.playInBackground).not.toHaveBeenCalled()
    phone.push.receive(tap)
    expect(sentScripts().at(-1)).toBe(notification({ title: '待办', text: '新的待办', extra: JSON.parse(tap.payload), from: 1 }))
  })

  it('opens the embedded browser only once, and closes it when the user taps a notification', async () => {
    // The phone reports two open pages, as if the embedded browser lay on top of the entry page.
    const { phone, container, post } = start(entryOptions, testPhone({ pages: { count: () => 2 } }))
    const open = { event: 'openEmbeddedBrowser', params: { url: 'https://x.example/' } }
    await post(open)
    container.hideInBackground()
    await post(open)
    expect(phone.pages.open).toHaveBeenCalledOnce()
    // A push without the mark is a new message and not a tap, so the browser stays open.
    phone.push.receive({ title: '待办' })
    expect(phone.pages.back).not.toHaveBeenCalled()
    phone.push.receive(tap)
    expect(phone.pages.back).toHaveBeenCalledOnce()
  })

  it('notifies the page of a changed push token, but not of the first one', async () => {
    const first = start()
    await first.post({ event: 'init' })
    // Starts again from the first phone, so that there is an earlier token to compare with. The
    // quotation marks in the new one check that it is escaped in the script.
    const changed = start(entryOptions, first.phone.start({ push: { clientId: async () => 'new "id"' } }))
    await changed.post({ event: 'init' })
    await vi.advanceTimersByTimeAsync(3000)
    // The only script is the response to "init": a first token is not reported as a change.
    expect(first.sentScripts()).toHaveLength(1)
    expect(changed.sentScripts().at(-1)).toBe('triggerPushTokenChanged&&triggerPushTokenChanged("new \\"id\\"")')
  })

  // The last two columns count the calls of `playInBackground` and `play`. Of the two pushes, the
  // entry page plays both in the background, while the second page plays just one, with `play`.
  it.each([
    ['entry page', entryOptions, 2, 0],
    ['second page', secondPageOptions, 0, 1],
  ])('plays voice messages on the %s', (_name, options, inBackground, alone) => {
    // No "init" is posted here, so voice messages do not wait for the page as the queued messages
    // do.
    const { phone } = start(options)
    for (const opens of [false, true]) {
      phone.push.receive({ force_notification: opens, payload: { soundUrl: 'https://x.example/1.mp3', volume: 0.5 } })
    }
    expect(phone.player.playInBackground).toHaveBeenCalledTimes(inBackground)
    expect(phone.player.play).toHaveBeenCalledTimes(alone)
  })
})
