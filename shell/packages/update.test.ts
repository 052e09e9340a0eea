import { strToU8 } from 'fflate'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ContainerConfig } from '../app'
import { chooseApp, readChosenAppId, resetAppChoice } from './app-id'
import { createArchive, createKeys, addFileList, signFiles } from './sign.mjs'
import { createMemoryStore, type FileStore } from '../phone-kit/files'
import type { Phone } from '../phone-kit/phone'
import { testPhone } from '../phone-kit/test-phone'
import { provideShell } from '../services'
import { createUpdates } from './update'

const appid = 'qyr_app_CRM'
const keys = createKeys()
const address = 'https://upgrade.example/pkg2.zip'

const packageFiles = (version: string, id = appid) => ({
  'index.html': strToU8(`<html><body class="a">${version}</body></html>`),
  'Info.txt': strToU8(JSON.stringify({ id, version })),
  'scripts/app.js': strToU8(`'${version}'`),
})

const archive = (files = signFiles(packageFiles('2'), keys.privateKey)) => createArchive('pkg2', files)

async function createPhone(store: FileStore = createMemoryStore(), texts = new Map<string, string>()) {
  const phone = testPhone({}, store, texts)
  for (const [path, content] of Object.entries(addFileList(packageFiles('1')))) {
    await phone.files.write(`_www/hybrid/html/dist/${path}`, content)
  }
  await phone.files.write('_www/hybrid/html/__test_h5__/api_test.html', 'test page')
  return { phone, store, texts }
}

interface Server {
  latest?: string
  answer?: unknown
  status?: number
  zip?: Uint8Array<ArrayBuffer>
  downloadStatus?: number
  /** Function that replaces the request to the upgrade server. */
  request?: () => Promise<never>
  download?: () => Promise<never>
}

/** Simulates the upgrade server, which by default offers version 2. */
function serve(phone: Phone, server: Server = {}) {
  const { latest = '2', answer, status = 200, zip = archive(), downloadStatus = 200, request, download } = server
  phone.network.request = vi.fn(async ({ body }) => {
    const { version } = body as { version: string }
    if (request) return request()
    return { status, body: answer === undefined ? (version === latest ? { code: 1 } : { code: '0', content: { url: address } }) : answer }
  })
  phone.network.download = vi.fn(async ({ target, progress }) => {
    progress?.(37, 100)
    if (download) return download()
    if (downloadStatus === 200) await phone.files.write(target, zip)
    return { status: downloadStatus, path: target }
  })
}

const neverSettles = () => new Promise<never>(() => {})
const fail = (errMsg: string) => async () => {
  throw { errMsg }
}

/** Starts the app and records the packages and the progress it shows. */
function start(phone: Phone, settings: Partial<ContainerConfig> = {}, isVisible = () => true) {
  provideShell({
    phone,
    config: { appid, upgradeServerUrl: 'https://upgrade.example', defaultShareUrl: '', packageKey: keys.publicKey, ...settings },
  })
  const shown: string[] = []
  const progress: number[] = []
  const updates = createUpdates(
    readChosenAppId(),
    { show: ({ dir }) => shown.push(dir), progress: fraction => progress.push(fraction), isVisible },
    () => {},
  )
  return { ...updates, shown, progress }
}

const shownErrors = (phone: Phone) => vi.mocked(phone.dialogs.modal).mock.calls.map(([{ content }]) => content)

async function readCompleteVersion(phone: Phone, dir: string) {
  const read = (path: string) => phone.files.readText(`_www/hybrid/html/${dir}/${path}`)
  const { version } = JSON.parse(await read('Info.txt')) as { version: string }
  expect(await read('scripts/app.js')).toBe(`'${version}'`)
  expect(await read('index.html')).toContain(`${version}</body>`)
  return version
}

describe('update cycle', () => {
  beforeEach(() => {
    vi.spyOn(console, 'log').mockImplementation(() => {})
    // Timers of a test must not run during the next one.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
    return () => vi.useRealTimers()
  })

  it('shows the shipped package when the server has no newer one', async () => {
    const { phone } = await createPhone()
    serve(phone, { answer: { code: 1 } })
    const app = start(phone)
    await app.internalStartMapp()
    expect(app.shown).toEqual(['dist'])
    expect(phone.network.download).not.toHaveBeenCalled()
  })

  it('installs and shows a newer package and deletes the old one after the new one has mounted', async () => {
    const { phone } = await createPhone()
    serve(phone)
    const app = start(phone)
    await app.internalStartMapp()
    expect(app.shown).toEqual(['pkg2'])
    expect(app.progress).toEqual([0.37])
    expect(await phone.files.readText('_www/hybrid/html/pkg2/index.html')).toContain(
      '<body class="a"><script src="../web-view.js"></script><script>var customized = null</script>',
    )
    expect(await phone.files.exists('_www/hybrid/html/dist')).toBe(true)
    await app.confirmMounted()
    expect((await phone.files.list('_www/hybrid/html')).map(entry => entry.name)).toEqual(['__test_h5__', 'pkg2'])
  })

  it('installs an update even if the theme server fails', async () => {
    const { phone } = await createPhone()
    serve(phone)
    const { request } = phone.network
    phone.network.request = async options => (options.method === 'GET' ? { status: 500, body: '' } : request(options))
    const app = start(phone, { themeUrl: 'https://theme.example' })
    await app.internalStartMapp()
    expect(app.shown).toEqual(['pkg2'])
  })

  it('keeps a running page and shows the new package at the next start', async () => {
    const { phone } = await createPhone()
    serve(phone, { answer: { code: 1 } })
    const app = start(phone)
    await app.internalStartMapp()
    serve(phone)
    await Promise.all([app.internalStartMapp(), app.internalStartMapp()])
    await app.internalStartMapp()
    expect(phone.network.download).toHaveBeenCalledOnce()
    await app.confirmMounted()
    expect(app.shown).toEqual(['dist'])
    expect(await readCompleteVersion(phone, 'dist')).toBe('1')
    const next = start(phone)
    await next.internalStartMapp()
    expect(next.shown).toEqual(['pkg2'])
  })

  const { 'scripts/app.js': _, ...incomplete } = signFiles(packageFiles('2'), keys.privateKey)
  const noServer: [string, Server, string][] = [
    [
      'no network',
      { request: fail('request:fail Unable to resolve host "upgrade.example"') },
      '网络连接似乎有点问题，请检查网络后重启应用',
    ],
    ['no network in other words', { request: fail('似乎已断开与互联网的连接。') }, '网络连接似乎有点问题，请检查网络后重启应用'],
    ['a failing server', { status: 500, answer: null }, '服务器更新失败'],
    ['a page instead of an answer', { answer: '<!doctype html><title>502 Bad Gateway</title>' }, '服务器更新失败'],
    ['an unknown code', { answer: { code: 5 } }, '服务器更新失败'],
    ['an answer without a secure address', { answer: { code: 0, content: { url: 'http://x.example/a.zip' } } }, '服务器更新失败'],
    ['an address on the phone itself', { answer: { code: 0, content: { url: 'http://127.0.0.1/a.zip' } } }, '服务器更新失败'],
    ['a refused download', { downloadStatus: 503 }, '应用下载失败'],
    ['a lost connection', { download: fail('network error') }, '应用下载失败'],
    ['a truncated archive', { zip: archive().slice(0, 500) }, '解压缩升级包失败'],
    ['an archive with a path outside its folder', { zip: createArchive('../dist', packageFiles('2')) }, '解压缩升级包失败'],
    ['a missing file', { zip: archive(incomplete) }, '升级包校验失败'],
    ['an extra file', { zip: archive({ ...signFiles(packageFiles('2'), keys.privateKey), 'x.js': strToU8('') }) }, '升级包校验失败'],
    [
      'a changed file',
      { zip: archive({ ...signFiles(packageFiles('2'), keys.privateKey), 'index.html': strToU8('<body>') }) },
      '升级包校验失败',
    ],
    ['a signature with another key', { zip: archive(signFiles(packageFiles('2'), createKeys().privateKey)) }, '升级包校验失败'],
    ['no signature', { zip: archive(packageFiles('2')) }, '升级包校验失败'],
    ['another app’s package', { zip: archive(signFiles(packageFiles('2', 'other'), keys.privateKey)) }, '升级包校验失败'],
  ]

  it.each(noServer)('with %s shows the installed package without an error and checks again', async (_name, server) => {
    const { phone } = await createPhone()
    serve(phone, server)
    const app = start(phone)
    await app.internalStartMapp()
    expect(app.shown).toEqual(['dist'])
    expect(await readCompleteVersion(phone, 'dist')).toBe('1')
    serve(phone)
    await app.internalStartMapp()
    const next = start(phone)
    await next.internalStartMapp()
    expect(next.shown).toEqual(['pkg2'])
    expect(shownErrors(phone)).toEqual([])
  })

  it.each(noServer)('with %s and no installed package shows an error and can restart', async (_name, server, text) => {
    const { phone } = await createPhone()
    await phone.files.remove('_www/hybrid/html/dist')
    serve(phone, server)
    await start(phone).internalStartMapp()
    expect(shownErrors(phone)).toEqual([text])
    expect(phone.app.restart).toHaveBeenCalledOnce()
  })

  it.each<[string, Server]>([
    ['answers', { request: neverSettles }],
    ['goes on with the archive', { download: neverSettles }],
  ])('waits at most five seconds for a server that never %s', async (_name, server) => {
    const { phone } = await createPhone()
    serve(phone, server)
    const app = start(phone)
    void app.internalStartMapp()
    await vi.advanceTimersByTimeAsync(4900)
    expect(app.shown).toEqual([])
    await vi.advanceTimersByTimeAsync(100)
    expect(app.shown).toEqual(['dist'])
  })

  it('falls back if a new page doesn’t mount, retries it once and then waits for another version', async () => {
    const { phone } = await createPhone()
    serve(phone)
    const shown: string[] = []
    for (let starts = 0; starts < 5; starts++) {
      const app = start(phone)
      await app.internalStartMapp()
      // The user waits, and then leaves the empty screen.
      vi.advanceTimersByTime(10_000)
      await app.internalStartMapp()
      shown.push(await readCompleteVersion(phone, app.shown[0]!))
      if (app.shown[0] === 'dist') await app.confirmMounted()
    }
    expect(shown).toEqual(['2', '1', '2', '1', '1'])
    expect(phone.network.download).toHaveBeenCalledTimes(2)

    // A server may publish every release at the same URL.
    for (const [latest, seen] of [
      ['2', '1'],
      ['3', '3'],
    ] as const) {
      vi.setSystemTime(Date.now() + 25 * 3600_000)
      serve(phone, { latest, zip: archive(signFiles(packageFiles(latest), keys.privateKey)) })
      for (let starts = 0; starts < 2; starts++) {
        const app = start(phone)
        await app.internalStartMapp()
        await app.confirmMounted()
        shown.push(await readCompleteVersion(phone, app.shown[0]!))
      }
      expect(shown.at(-1)).toBe(seen)
    }
  })

  it('no longer shows a new version after two short starts, and tries it again after a day', async () => {
    const { phone } = await createPhone()
    serve(phone)
    const shown: string[] = []
    for (let starts = 0; starts < 8; starts++) {
      if (starts === 5) vi.setSystemTime(Date.now() + 25 * 3600_000)
      let isVisible = true
      const app = start(phone, {}, () => isVisible)
      await app.internalStartMapp()
      shown.push(await readCompleteVersion(phone, app.shown[0]!))
      vi.advanceTimersByTime(2000)
      isVisible = false
      vi.advanceTimersByTime(9000)
      // Simulates that the user closes the app.
      vi.clearAllTimers()
    }
    expect(shown).toEqual(['2', '1', '2', '1', '1', '2', '1', '2'])
  })

  it('shows the installed package and updates it although nothing can be stored', async () => {
    const { phone } = await createPhone()
    phone.storage.set = () => {
      throw new Error('QuotaExceededError')
    }
    serve(phone)
    const app = start(phone)
    await app.internalStartMapp()
    await app.confirmMounted()
    expect(app.shown).toHaveLength(1)
    expect(app.isHomeMissing()).toBe(false)
    for (let looksAway = 0; looksAway < 5; looksAway++) await app.internalStartMapp()
    expect(phone.network.download).toHaveBeenCalledTimes(3)
    expect(shownErrors(phone)).toEqual([])
  })

  it.each([
    ['downloaded', '2', 'pkg2/scripts/app.js'],
    ['downloaded', '2', 'pkg2/index.html'],
    ['downloaded', '2', 'pkg2/Files.txt'],
    ['shipped', '1', 'dist/scripts/app.js'],
    ['shipped', '1', 'dist/index.html'],
  ])('replaces a %s package although the server has no newer version than %s if %s is damaged', async (_name, latest, damaged) => {
    const { phone } = await createPhone()
    serve(phone, { latest, zip: archive(signFiles(packageFiles(latest), keys.privateKey)) })
    const first = start(phone)
    await first.internalStartMapp()
    await first.confirmMounted()
    await phone.files.write(`_www/hybrid/html/${damaged}`, '')

    const second = start(phone)
    await second.internalStartMapp()
    vi.advanceTimersByTime(10_000)
    await vi.waitFor(() => expect(phone.app.restart).toHaveBeenCalledOnce())
    const third = start(phone)
    await third.internalStartMapp()
    expect(await readCompleteVersion(phone, third.shown[0]!)).toBe(latest)
    expect(phone.network.download).toHaveBeenCalledTimes(latest === '1' ? 1 : 2)
  })

  it('installs a running package again, but only once, if one of its files can’t be loaded', async () => {
    const { phone } = await createPhone()
    serve(phone, { latest: '1', zip: archive(signFiles(packageFiles('1'), keys.privateKey)) })
    const app = start(phone)
    await app.internalStartMapp()
    await app.confirmMounted()
    await phone.files.write('_www/hybrid/html/dist/scripts/app.js', '')
    await app.repair()
    await app.repair()
    expect(phone.network.download).toHaveBeenCalledOnce()
    expect(app.shown).toEqual(['dist'])
    const next = start(phone)
    await next.internalStartMapp()
    expect(next.shown).toEqual(['pkg2'])
    expect(await readCompleteVersion(phone, 'pkg2')).toBe('1')
  })

  it('pauses updates for an hour after three failures to store one, and then installs the same version', async () => {
    const { phone, store, texts } = await createPhone()
    serve(phone)
    /** Only rejects files with content, because empty directories still fit. */
    async function changeIfEmpty(...[written, removed]: Parameters<FileStore['change']>) {
      if (written.some(([, content]) => content.length)) throw new Error('The disk is full')
      await store.change(written, removed)
    }
    const full = testPhone({}, { ...store, change: changeIfEmpty }, texts)
    serve(full)
    for (let starts = 0; starts < 2; starts++) {
      const app = start(full)
      for (let looksAway = 0; looksAway < 4; looksAway++) await app.internalStartMapp()
      expect(app.shown).toEqual(['dist'])
    }
    expect(full.network.download).toHaveBeenCalledTimes(3)
    vi.setSystemTime(Date.now() + 3600_000)
    const app = start(phone)
    await app.internalStartMapp()
    expect(app.shown).toEqual(['pkg2'])
  })

  it('shows a new version at each start until the user has signed in', async () => {
    const { phone } = await createPhone()
    serve(phone)
    for (let starts = 0; starts < 3; starts++) {
      const app = start(phone)
      await app.internalStartMapp()
      await app.delayHome()
      vi.advanceTimersByTime(60_000)
      expect(app.isHomeMissing()).toBe(false)
      expect(app.shown).toEqual(['pkg2'])
    }
    expect(phone.network.download).toHaveBeenCalledOnce()
  })

  it('shows the previous version again if home doesn’t appear after the sign-in', async () => {
    const { phone } = await createPhone()
    serve(phone)
    const shown: string[] = []
    for (let starts = 0; starts < 5; starts++) {
      const app = start(phone)
      await app.internalStartMapp()
      await app.delayHome()
      app.expectHome()
      const version = await readCompleteVersion(phone, app.shown[0]!)
      shown.push(version)
      if (version === '1') await app.confirmMounted()
      vi.advanceTimersByTime(10_000)
      expect(app.isHomeMissing()).toBe(version === '2')
      await app.internalStartMapp()
    }
    expect(shown).toEqual(['2', '1', '2', '1', '1'])
  })

  it.each([
    ['an older version is refused', '20260301', '20260201', '20260301'],
    ['a newer version is installed', '20260301', '20260302', '20260302'],
  ])('%s', async (_name, installed, offered, shown) => {
    const version = (day: string) => `qyr-CRM_${day}120000-1a2b3c4d`
    const { phone } = await createPhone()
    await phone.files.write('_www/hybrid/html/dist/Info.txt', JSON.stringify({ id: appid, version: version(installed) }))
    serve(phone, { latest: version(offered), zip: archive(signFiles(packageFiles(version(offered)), keys.privateKey)) })
    for (let starts = 0; starts < 2; starts++) {
      const app = start(phone)
      await app.internalStartMapp()
      await app.confirmMounted()
      expect(app.running()?.version).toBe(version(shown))
    }
    expect(phone.network.download).toHaveBeenCalledOnce()
  })

  it('installs updates after the note about the last download has become unreadable', async () => {
    const { phone, texts } = await createPhone()
    texts.set('mappc.last_fetch', '{"url":')
    serve(phone)
    const app = start(phone)
    await app.internalStartMapp()
    expect(app.shown).toEqual(['pkg2'])
  })

  it('downloads a package with an unchanged version only once', async () => {
    const { phone } = await createPhone()
    serve(phone, { latest: '2', zip: archive(signFiles(packageFiles('1'), keys.privateKey)) })
    for (let starts = 0; starts < 3; starts++) {
      const app = start(phone)
      await app.internalStartMapp()
      await app.confirmMounted()
      await app.internalStartMapp()
    }
    expect(phone.network.download).toHaveBeenCalledOnce()
  })

  it.each([
    ['the app dies', () => new Promise(() => {})],
    [
      'the disk is full or the network gone',
      async () => {
        throw new Error('no more')
      },
    ],
  ])('shows a complete package at the next start if at any step %s', async (_name, end) => {
    const seen = new Set<string>()
    for (let step = 1, died = true; died; step++) {
      const { phone, store, texts } = await createPhone()
      died = false
      let left = step
      /** After the last step, actions have no effect. */
      const limitSteps =
        <Arguments extends unknown[], Result>(action: (...all: Arguments) => Result) =>
        (...all: Arguments): Result => {
          if (--left > 0) return action(...all)
          died = true
          return end() as Result
        }
      const dying = testPhone({}, { ...store, change: limitSteps(store.change) }, texts)
      serve(dying)
      Object.assign(dying.network, { request: limitSteps(dying.network.request), download: limitSteps(dying.network.download) })
      // Storage operations are synchronous and can't fail; they can only be missing.
      const { set, remove } = dying.storage
      dying.storage.set = (key, text) => void (--left > 0 ? set(key, text) : (died = true))
      dying.storage.remove = key => void (--left > 0 ? remove(key) : (died = true))
      const app = start(dying)
      const wholeLife = app.internalStartMapp().then(() => app.confirmMounted())
      await Promise.race([wholeLife, vi.waitUntil(() => died, { interval: 1 })])

      const offline = { errMsg: 'request:fail Unable to resolve host "upgrade.example": No address' }
      phone.network.request = vi.fn(async () => {
        throw offline
      })
      const next = start(phone)
      await next.internalStartMapp()
      expect(next.shown, `died at step ${step}`).toHaveLength(1)
      seen.add(await readCompleteVersion(phone, next.shown[0]!))
    }
    expect([...seen]).toEqual(['1', '2'])
  })

  it('shows the number of retries, then the last error', async () => {
    const { phone } = await createPhone()
    await phone.files.remove('_www/hybrid/html/dist')
    serve(phone, { status: 500 })
    void start(phone, { autoRestartTimes: 2 }).internalStartMapp()
    await vi.advanceTimersByTimeAsync(25_000)
    expect(vi.mocked(phone.dialogs.showLoading).mock.calls.flat()).toEqual(['第1次重连中', '第2次重连中'])
    expect(phone.network.request).toHaveBeenCalledTimes(3)
    expect(shownErrors(phone)).toEqual(['似乎有点问题，请尝试重启应用<更新服务器连接失败<500>>'])
  })

  it('requests a different package without a version and keeps the old one if there is none', async () => {
    const { phone } = await createPhone()
    serve(phone, { answer: { code: 7 } })
    const app = start(phone, { appid: 'qyr_business' })
    await app.internalStartMapp()
    expect(vi.mocked(phone.network.request).mock.calls[0]![0].body).toEqual({ version: '', id: 'qyr_business' })
    expect(app.shown).toEqual(['dist'])
  })

  it('keeps and updates the installed package, and says so once, if the chosen one doesn’t exist', async () => {
    const { phone } = await createPhone()
    serve(phone)
    const { request } = phone.network
    phone.network.request = async options =>
      (options.body as { id: string }).id === 'qyr_other' ? { status: 200, body: { code: 1 } } : request(options)
    start(phone)
    chooseApp({ appid: 'qyr_other' })
    for (let starts = 0; starts < 2; starts++) {
      const app = start(phone)
      await app.internalStartMapp()
      await app.confirmMounted()
      expect([app.shown, app.appId()]).toEqual([['pkg2'], appid])
    }
    expect(vi.mocked(phone.dialogs.alert).mock.calls).toEqual([['应用包qyr_other不存在，已保留原来的应用']])
  })

  it('downloads the package again once after the choice was reset', async () => {
    const { phone } = await createPhone()
    serve(phone)
    for (let starts = 0; starts < 3; starts++) {
      if (starts === 1) resetAppChoice()
      const app = start(phone)
      await app.internalStartMapp()
      await app.confirmMounted()
    }
    const versions = vi.mocked(phone.network.request).mock.calls.map(([{ body }]) => (body as { version: string }).version)
    expect(versions).toEqual(['1', '', '2'])
    expect((await phone.files.list('_www/hybrid/html')).map(entry => entry.name)).toContain('pkg2-2')
  })

  it('accepts an unsigned package from a server on the same machine', async () => {
    const { phone } = await createPhone()
    serve(phone, { answer: { code: 0, content: { url: 'http://127.0.0.1:8080/pkg2.zip' } }, zip: archive(packageFiles('2')) })
    const app = start(phone, { upgradeServerUrl: 'http://127.0.0.1:8080/upgrade' })
    await app.internalStartMapp()
    expect(app.shown).toEqual(['pkg2'])
  })
})
