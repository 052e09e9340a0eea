import { strToU8 } from 'fflate'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ContainerConfig } from '../app'
import { wantOwnApp } from './app-id'
import { archiveOf, makeKeys, signFiles } from './sign.mjs'
import { memoryStore, type FileStore } from '../phone-kit/files'
import type { Phone } from '../phone-kit/phone'
import { testPhone } from '../phone-kit/test-phone'
import { provideShell } from '../services'
import { createUpdates } from './update'

const appid = 'qyr_app_CRM'
const keys = makeKeys()
const address = 'https://upgrade.example/pkg2.zip'

const packageFiles = (version: string, id = appid) => ({
  'index.html': strToU8(`<html><body class="a">${version}</body></html>`),
  'Info.txt': strToU8(JSON.stringify({ id, version })),
  'scripts/app.js': strToU8(`'${version}'`),
})

const archive = (files = signFiles(packageFiles('2'), keys.privateKey)) => archiveOf('pkg2', files)

/** A phone as it leaves the factory, and an upgrade server that has a newer package. */
async function newPhone(store: FileStore = memoryStore(), texts = new Map<string, string>()) {
  const phone = testPhone({}, store, texts)
  for (const [path, content] of Object.entries(packageFiles('1'))) {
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
  /** What comes instead of an answer, or of the archive. */
  request?: () => Promise<never>
  download?: () => Promise<never>
}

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

const silence = () => new Promise<never>(() => {})
const fail = (errMsg: string) => async () => { throw { errMsg } }

/** Starts the app: what it shows in the end, and what the user was told. */
function start(phone: Phone, settings: Partial<ContainerConfig> = {}) {
  provideShell({
    phone,
    config: { appid, upgradeServerUrl: 'https://upgrade.example', defaultShareUrl: '', packageKey: keys.publicKey, ...settings },
  })
  const shown: string[] = []
  const progress: number[] = []
  const updates = createUpdates(
    settings.appid ?? appid,
    { show: ({ dir }) => shown.push(dir), progress: fraction => progress.push(fraction) },
    () => {},
  )
  return { ...updates, shown, progress }
}

const told = (phone: Phone) => vi.mocked(phone.dialogs.modal).mock.calls.map(([{ content }]) => content)

/** The version that a directory holds, provided that it is whole. */
async function wholeVersion(phone: Phone, dir: string) {
  const read = (path: string) => phone.files.readText(`_www/hybrid/html/${dir}/${path}`)
  const { version } = JSON.parse(await read('Info.txt')) as { version: string }
  expect(await read('scripts/app.js')).toBe(`'${version}'`)
  expect(await read('index.html')).toContain(`${version}</body>`)
  return version
}

describe('update cycle', () => {
  beforeEach(() => {
    vi.spyOn(console, 'log').mockImplementation(() => {})
    return () => vi.useRealTimers()
  })

  it('shows the shipped package when the server has no newer one', async () => {
    const { phone } = await newPhone()
    serve(phone, { answer: { code: 1 } })
    const app = start(phone)
    await app.internalStartMapp()
    expect(app.shown).toEqual(['dist'])
    expect(phone.network.download).not.toHaveBeenCalled()
  })

  it('installs a newer package, shows it, and deletes the old one once the new one has reported', async () => {
    const { phone } = await newPhone()
    serve(phone)
    const app = start(phone)
    await app.internalStartMapp()
    expect(app.shown).toEqual(['pkg2'])
    expect(app.progress).toEqual([0.37])
    expect(await phone.files.readText('_www/hybrid/html/pkg2/index.html'))
      .toContain('<body class="a"><script src="../web-view.js"></script><script>var customized = null</script>')
    expect(await phone.files.exists('_www/hybrid/html/dist')).toBe(true)
    await app.mounted()
    expect((await phone.files.list('_www/hybrid/html')).map(entry => entry.name)).toEqual(['__test_h5__', 'pkg2'])
  })

  it('leaves a running page alone and shows the new package at the next start', async () => {
    const { phone } = await newPhone()
    serve(phone, { answer: { code: 1 } })
    const app = start(phone)
    await app.internalStartMapp()
    serve(phone)
    await Promise.all([app.internalStartMapp(), app.internalStartMapp()])
    await app.internalStartMapp()
    expect(phone.network.download).toHaveBeenCalledOnce()
    await app.mounted()
    expect(app.shown).toEqual(['dist'])
    expect(await wholeVersion(phone, 'dist')).toBe('1')
    const next = start(phone)
    await next.internalStartMapp()
    expect(next.shown).toEqual(['pkg2'])
  })

  const { 'scripts/app.js': _, ...incomplete } = signFiles(packageFiles('2'), keys.privateKey)
  const noServer: [string, Server, string][] = [
    ['no network', { request: fail('request:fail Unable to resolve host "upgrade.example"') }, '网络连接似乎有点问题，请检查网络后重启应用'],
    ['no network in other words', { request: fail('似乎已断开与互联网的连接。') }, '网络连接似乎有点问题，请检查网络后重启应用'],
    ['a failing server', { status: 500, answer: null }, '服务器更新失败'],
    ['a page instead of an answer', { answer: '<!doctype html><title>502 Bad Gateway</title>' }, '服务器更新失败'],
    ['an unknown code', { answer: { code: 5 } }, '服务器更新失败'],
    ['an answer without a secure address', { answer: { code: 0, content: { url: 'http://x.example/a.zip' } } }, '服务器更新失败'],
    ['an address on the phone itself', { answer: { code: 0, content: { url: 'http://127.0.0.1/a.zip' } } }, '服务器更新失败'],
    ['a refused download', { downloadStatus: 503 }, '应用下载失败'],
    ['a dropped line', { download: fail('network error') }, '应用下载失败'],
    ['a cut archive', { zip: archive().slice(0, 500) }, '解压缩升级包失败'],
    ['an archive that writes elsewhere', { zip: archiveOf('../dist', packageFiles('2')) }, '解压缩升级包失败'],
    ['a missing file', { zip: archive(incomplete) }, '升级包校验失败'],
    ['a file too many', { zip: archive({ ...signFiles(packageFiles('2'), keys.privateKey), 'x.js': strToU8('') }) }, '升级包校验失败'],
    ['a changed file', { zip: archive({ ...signFiles(packageFiles('2'), keys.privateKey), 'index.html': strToU8('<body>') }) }, '升级包校验失败'],
    ['a stranger’s signature', { zip: archive(signFiles(packageFiles('2'), makeKeys().privateKey)) }, '升级包校验失败'],
    ['no signature', { zip: archive(packageFiles('2')) }, '升级包校验失败'],
    ['another app’s package', { zip: archive(signFiles(packageFiles('2', 'other'), keys.privateKey)) }, '升级包校验失败'],
  ]

  it.each(noServer)('with %s shows the package it has without a word, and looks again', async (_name, server) => {
    const { phone } = await newPhone()
    serve(phone, server)
    const app = start(phone)
    await app.internalStartMapp()
    expect(app.shown).toEqual(['dist'])
    expect(await wholeVersion(phone, 'dist')).toBe('1')
    serve(phone)
    await app.internalStartMapp()
    const next = start(phone)
    await next.internalStartMapp()
    expect(next.shown).toEqual(['pkg2'])
    expect(told(phone)).toEqual([])
  })

  it.each(noServer)('with %s and no package says so, and starts again if asked to', async (_name, server, text) => {
    const { phone } = await newPhone()
    await phone.files.remove('_www/hybrid/html/dist')
    serve(phone, server)
    await start(phone).internalStartMapp()
    expect(told(phone)).toEqual([text])
    expect(phone.app.restart).toHaveBeenCalledOnce()
  })

  it.each<[string, Server]>([
    ['answers', { request: silence }],
    ['goes on with the archive', { download: silence }],
  ])('waits five seconds at most for a server that never %s', async (_name, server) => {
    const { phone } = await newPhone()
    serve(phone, server)
    vi.useFakeTimers()
    const app = start(phone)
    void app.internalStartMapp()
    await vi.advanceTimersByTimeAsync(4900)
    expect(app.shown).toEqual([])
    await vi.advanceTimersByTimeAsync(100)
    expect(app.shown).toEqual(['dist'])
  })

  it('goes back from a package whose page doesn’t mount, tries it once more, and then waits for another', async () => {
    const { phone } = await newPhone()
    serve(phone)
    const shown: string[] = []
    for (let starts = 0; starts < 5; starts++) {
      const app = start(phone)
      await app.internalStartMapp()
      // she looks away from the empty screen
      await app.internalStartMapp()
      shown.push(await wholeVersion(phone, app.shown[0]!))
      if (app.shown[0] === 'dist') await app.mounted()
    }
    expect(shown).toEqual(['2', '1', '2', '1', '1'])
    expect(phone.network.download).toHaveBeenCalledTimes(2)

    // a server may keep every release at one address
    for (const [latest, seen] of [['2', '1'], ['3', '3']] as const) {
      vi.setSystemTime(Date.now() + 25 * 3600_000)
      serve(phone, { latest, zip: archive(signFiles(packageFiles(latest), keys.privateKey)) })
      for (let starts = 0; starts < 2; starts++) {
        const app = start(phone)
        await app.internalStartMapp()
        await app.mounted()
        shown.push(await wholeVersion(phone, app.shown[0]!))
      }
      expect(shown.at(-1)).toBe(seen)
    }
  })

  it('fetches a package once whose version was not raised', async () => {
    const { phone } = await newPhone()
    serve(phone, { latest: '2', zip: archive(signFiles(packageFiles('1'), keys.privateKey)) })
    for (let starts = 0; starts < 3; starts++) {
      const app = start(phone)
      await app.internalStartMapp()
      await app.mounted()
      await app.internalStartMapp()
    }
    expect(phone.network.download).toHaveBeenCalledOnce()
  })

  it.each([
    ['the app dies', () => new Promise(() => {})],
    ['the disk is full or the network gone', async () => { throw new Error('no more') }],
  ])('shows a whole package at the next start, at whatever step %s', async (_name, end) => {
    const seen = new Set<string>()
    for (let step = 1, died = true; died; step++) {
      const { phone, store, texts } = await newPhone()
      died = false
      let left = step
      /** From its last step on nothing the app does has an effect. */
      const mortal = <Arguments extends unknown[], Result>(action: (...all: Arguments) => Result) =>
        (...all: Arguments): Result => {
          if (--left > 0) return action(...all)
          died = true
          return end() as Result
        }
      const dying = testPhone({}, { ...store, change: mortal(store.change) }, texts)
      serve(dying)
      Object.assign(dying.network, { request: mortal(dying.network.request), download: mortal(dying.network.download) })
      // These two answer at once and don't fail; they can only come too late.
      const { set, remove } = dying.storage
      dying.storage.set = (key, text) => void (--left > 0 ? set(key, text) : (died = true))
      dying.storage.remove = key => void (--left > 0 ? remove(key) : (died = true))
      const app = start(dying)
      const wholeLife = app.internalStartMapp().then(() => app.mounted())
      await Promise.race([wholeLife, vi.waitUntil(() => died, { interval: 1 })])

      const offline = { errMsg: 'request:fail Unable to resolve host "upgrade.example": No address' }
      phone.network.request = vi.fn(async () => { throw offline })
      const next = start(phone)
      await next.internalStartMapp()
      expect(next.shown, `died at step ${step}`).toHaveLength(1)
      seen.add(await wholeVersion(phone, next.shown[0]!))
    }
    expect([...seen]).toEqual(['1', '2'])
  })

  it('counts its retries, then gives the last reason', async () => {
    vi.useFakeTimers()
    const { phone } = await newPhone()
    await phone.files.remove('_www/hybrid/html/dist')
    serve(phone, { status: 500 })
    void start(phone, { autoRestartTimes: 2 }).internalStartMapp()
    await vi.advanceTimersByTimeAsync(25_000)
    expect(vi.mocked(phone.dialogs.showLoading).mock.calls.flat()).toEqual(['第1次重连中', '第2次重连中'])
    expect(phone.network.request).toHaveBeenCalledTimes(3)
    expect(told(phone)).toEqual(['似乎有点问题，请尝试重启应用<更新服务器连接失败<500>>'])
  })

  it('asks for another package’s first version, and keeps the old one while the server has none', async () => {
    const { phone } = await newPhone()
    serve(phone, { answer: { code: 7 } })
    const app = start(phone, { appid: 'qyr_business' })
    await app.internalStartMapp()
    expect(vi.mocked(phone.network.request).mock.calls[0]![0].body).toEqual({ version: '', id: 'qyr_business' })
    expect(app.shown).toEqual(['dist'])
  })

  it('fetches its package anew, once, after it was told which one to run', async () => {
    const { phone } = await newPhone()
    serve(phone)
    for (let starts = 0; starts < 3; starts++) {
      if (starts === 1) wantOwnApp()
      const app = start(phone)
      await app.internalStartMapp()
      await app.mounted()
    }
    const versions = vi.mocked(phone.network.request).mock.calls.map(([{ body }]) => (body as { version: string }).version)
    expect(versions).toEqual(['1', '', '2'])
    expect((await phone.files.list('_www/hybrid/html')).map(entry => entry.name)).toContain('pkg2-2')
  })

  it('takes an unsigned package from a server on its own machine', async () => {
    const { phone } = await newPhone()
    serve(phone, { answer: { code: 0, content: { url: 'http://127.0.0.1:8080/pkg2.zip' } }, zip: archive(packageFiles('2')) })
    const app = start(phone, { upgradeServerUrl: 'http://127.0.0.1:8080/upgrade' })
    await app.internalStartMapp()
    expect(app.shown).toEqual(['pkg2'])
  })
})
