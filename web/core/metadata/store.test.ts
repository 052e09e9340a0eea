// @vitest-environment happy-dom
import { nextTick, ref, watchEffect } from 'vue'
import { expect, test, vi } from 'vitest'
import { perUser } from '../per-user'
import { provideServices } from '../services'
import { loginContent, startCore, type SentCall } from '../test-core'
import { useModel } from './use-model'

/**
 * Returns a server whose models have one record with the model's name and version. Changes of `versions` are announced with the next reply.
 */
function configuration(versions: Record<string, number>) {
  return ({ query, path }: SentCall) => {
    if (!path.endsWith('/metadata')) return { body: { code: 'SUCCESS', content: null, metaTs: { ...versions } } }
    const models = query.modules!.split(',')
    const content = Object.fromEntries(models.map(model => [model, [{ id: versions[model], name: model }]]))
    return { body: { code: 'SUCCESS', content, metaTs: { ...versions } } }
  }
}
/** Returns which models were requested, with one text for each request: "shop,tag". */
const asked = (sent: SentCall[]) => sent.filter(({ path }) => path === '/cashier/12/metadata').map(({ query }) => query.modules)

test('a model is loaded once, and again after the server has announced a newer version', async () => {
  const versions = { shop: 1, tag: 1 }
  const { metadata, request, sent } = startCore(configuration(versions))
  await metadata.get(['shop', 'tag'])
  await metadata.get(['shop'])
  expect(asked(sent)).toEqual(['shop,tag'])
  versions.shop = 2
  await request({ url: '/x' })
  expect((await metadata.get(['shop', 'tag'])).shop).toEqual([{ id: 2, name: 'shop' }])
  expect(asked(sent)).toEqual(['shop,tag', 'shop'])
  expect(await metadata.get([])).toEqual({})
})

test('models are requested together, and those needed during a request in the next one', async () => {
  const versions = { shop: 1, tag: 1, room: 1 }
  const core = startCore(async call => {
    if (call.query.modules === 'shop,tag') late ??= metadata.get(['tag', 'room'])
    return configuration(versions)(call)
  })
  const { metadata, sent } = core
  let late: Promise<object> | undefined
  const got = await Promise.all([metadata.get(['shop']), metadata.get(['shop', 'tag'])])
  expect([...got, await late!].map(models => Object.values(models).flat().length)).toEqual([1, 2, 2])
  expect(asked(sent)).toEqual(['shop,tag', 'room'])
})

test('models without records differ from those that the server refuses to send', async () => {
  let code = 'REFUSED'
  const { metadata } = startCore(() => ({ body: { code, content: {} } }))
  expect(await metadata.get(['room'])).toEqual({ room: undefined })
  await expect(metadata.getOrReject(['room'])).rejects.toEqual({ message: '加载失败，请重试' })
  code = 'SUCCESS'
  expect(await metadata.getOrReject(['room'])).toEqual({ room: undefined })
})

test('a failed request rejects only the calls that waited for it', async () => {
  const serve = configuration({ shop: 1, tag: 1 })
  const { metadata } = startCore(call => {
    if (call.query.modules !== 'shop') return serve(call)
    later = [metadata.get(['shop', 'tag']), metadata.get(['tag'])]
    return { status: 500 }
  })
  let later: Promise<object>[] = []
  const first = await Promise.allSettled([metadata.get(['shop'])])
  expect([...first, ...(await Promise.allSettled(later))].map(({ status }) => status)).toEqual(['rejected', 'rejected', 'fulfilled'])
})

test('useModel loads all models that a page reads in one request, and new versions by itself', async () => {
  const versions = { shop: 1, tag: 1 }
  const core = startCore(configuration(versions))
  provideServices(core)
  const [shops, tags] = [useModel('shop'), useModel('tag')]
  const seen: unknown[] = []
  watchEffect(() => seen.push([...shops.value, ...tags.value].map(({ name }) => name).join()))
  watchEffect(() => void shops.value)
  await vi.waitFor(() => expect(seen).toEqual(['', 'shop,tag']))
  versions.tag = 2
  await core.request({ url: '/x' })
  await vi.waitFor(() => expect(tags.value).toMatchObject([{ id: 2, name: 'tag' }]))
  expect(asked(core.sent)).toEqual(['shop,tag', 'tag'])
})

test('useModel tries again after a failure, and accepts that a model has neither records nor a version', async () => {
  vi.useFakeTimers()
  let isOffline = true
  const core = startCore(() => (isOffline ? { status: 500 } : { body: { code: 'SUCCESS', content: {} } }))
  provideServices(core)
  const seen = vi.fn()
  watchEffect(() => seen(useModel('shop').value, useModel('wechatConfig').value))
  await vi.advanceTimersByTimeAsync(4000)
  expect(asked(core.sent)).toHaveLength(1)
  isOffline = false
  await vi.advanceTimersByTimeAsync(60_000)
  expect(asked(core.sent)).toEqual(['shop,wechatConfig', 'shop,wechatConfig'])
  expect(seen).toHaveBeenLastCalledWith([], undefined)
  core.session.endSession('')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(asked(core.sent)).toHaveLength(2)
  vi.useRealTimers()
})

test('another merchant starts without data of the previous one, also if it arrives late', async () => {
  const { metadata, session, db, sent } = startCore(configuration({ shop: 1 }))
  metadata.setConfig({ GK101: true })
  const late = metadata.get(['shop'])
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  session.openMerchant(13)
  await late
  expect(metadata.read('shop')).toEqual([])
  expect([metadata.getMuser(), metadata.getShopAssigned(), metadata.getPermissions().GK101]).toEqual([{}, [], undefined])
  expect([db.getItem('qyr_business_token'), session.isSignedIn()]).toEqual([null, false])
  expect(db.getItem('QYR_CRM_metadata')).toEqual({ merchantId: 13 })
})

test('the state is stored after a pause or when the app is hidden, and only after a change', async () => {
  vi.useFakeTimers()
  const { metadata, db } = startCore(() => ({}))
  const setItem = vi.spyOn(db, 'setItem')
  window.dispatchEvent(new Event('pagehide'))
  metadata.setNowMetaTs({})
  vi.advanceTimersByTime(60_000)
  expect(setItem).not.toHaveBeenCalled()

  metadata.setShopAssigned([5])
  metadata.setShopAssigned([5, 6])
  expect(setItem).not.toHaveBeenCalled()
  vi.advanceTimersByTime(60_000)
  expect(setItem).toHaveBeenCalledTimes(1)
  metadata.setWxworkInfo('w7', 'weComUserId')
  window.dispatchEvent(new Event('pagehide'))
  expect(db.getItem('QYR_CRM_metadata')).toMatchObject({ shopAssigned: [5, 6], wxworkInfo: { weComUserId: 'w7' } })
  vi.useRealTimers()
})

test('simultaneous calls load the staff record once, and another user never gets it', async () => {
  let answer = () => {}
  const { metadata, sent } = startCore(
    ({ path }) =>
      new Promise(resolve => {
        const content = { status: 'NORMAL', shopId: 5, name: path }
        answer = () => resolve({ body: { code: 'SUCCESS', content } })
      }),
  )
  metadata.setUser({ id: 1, shopId: 5 })
  const both = Promise.all([metadata.getUser(), metadata.getUser()])
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  metadata.setUser({ id: 2, shopId: 5 })
  answer()
  await vi.waitFor(() => expect(sent).toHaveLength(2))
  answer()
  expect((await both).map(({ id, name }) => [id, name])).toEqual([
    [2, '/user/12/user/2'],
    [2, '/user/12/user/2'],
  ])
})

test('permissions follow a change of the role', async () => {
  const levels = [{ positionNo: 'FIRST' }, { positionNo: 'SECOND' }]
  const content = { status: 'NORMAL', shopId: 5, levels }
  const { metadata } = startCore(() => ({ body: { code: 'SUCCESS', content } }))
  metadata.setConfig({ SYY: true, MYY000: true, SSY: true })
  metadata.setUser({ id: 9, shopId: 5, managerRole: 'SECOND' })
  const user = await metadata.getUser()
  const seen: unknown[] = []
  watchEffect(() => seen.push(metadata.getPermissions().MYY000))
  metadata.setUser({ ...user, managerRole: 'FIRST' })
  await nextTick()
  expect([user.managerRole, seen]).toEqual(['SECOND', [false, true]])
})

test('each model is stored in an entry of its own, which is written only when the model has changed', async () => {
  const versions = { shop: 1, tag: 1 }
  const { metadata, db } = startCore(configuration(versions))
  const setItem = vi.spyOn(db, 'setItem')
  const written = () => setItem.mock.calls.splice(0).map(([key]) => key)
  await metadata.get(['shop', 'tag'])
  metadata.saveNow()
  expect(written()).toEqual(['QYR_CRM_metadata', 'QYR_CRM_metadata.shop', 'QYR_CRM_metadata.tag'])
  metadata.setShopAssigned([5])
  metadata.saveNow()
  expect(written()).toEqual(['QYR_CRM_metadata'])
})

test('a role chosen in another tab isn’t overwritten, unless this tab changes it as well', () => {
  const { metadata, db } = startCore(() => ({}))
  const key = 'QYR_CRM_metadata'
  const me = { id: 9, shopId: 5, managerRole: 'SECOND' as const }
  const stored = () => (db.getItem(key) as { user: typeof me }).user.managerRole
  metadata.setUser(me)
  metadata.saveNow()
  db.setItem(key, { merchantId: 12, user: { ...me, managerRole: 'FIRST' } })
  window.dispatchEvent(new StorageEvent('storage', { key }))
  metadata.setShopAssigned([5])
  window.dispatchEvent(new Event('pagehide'))
  expect([stored(), metadata.getMuser().managerRole]).toEqual(['FIRST', 'SECOND'])
  for (const managerRole of ['FIRST', 'SECOND'] as const) {
    metadata.setUser({ ...me, managerRole })
    metadata.saveNow()
    expect(stored()).toBe(managerRole)
  }
})

test('state created with perUser is reset for another user, role or merchant', () => {
  const { metadata, session } = startCore(() => ({}))
  const search = perUser(() => ref({ tags: [] as number[] }))
  const changes = [
    () => metadata.setUser({ ...metadata.getMuser(), managerRole: 'SECOND' }),
    () => session.startSession(loginContent({ userId: 10 })),
    () => metadata.setUser({ ...metadata.getMuser(), managerRole: 'SECOND' }),
    () => session.openMerchant(13),
  ]
  for (const change of changes) {
    search.value.tags.push(1)
    metadata.setUser({ ...metadata.getMuser(), avatar: 'new' })
    expect(search.value.tags).toEqual([1])
    change()
    expect(search.value.tags).toEqual([])
  }
})

test('positions may arrive without a shop, or as null', async () => {
  const models = { shop: [{ id: 5, name: '滨江店' }], position: [{ no: 'FIRST', name: '管家', shopId: null }] }
  const { metadata } = startCore(() => ({ body: { code: 'SUCCESS', content: models } }))
  metadata.setUser({ id: 9 })
  await metadata.get(['shop', 'position'])
  expect([metadata.getPositionByShopId('FIRST', 5), metadata.getPositionByShopId('FIRST')]).toEqual(['顾问', '管家'])
  Object.assign(models, { position: null })
  await metadata.get(['position'])
  expect(metadata.getPositionByShopId('FIRST', 5)).toBe('顾问')
})

test('after the storage was full, the configuration is stored again', () => {
  const { metadata, db } = startCore(() => ({}), { models: { shop: [{ id: 5, name: '总店' }] } })
  /** Stores the state, and returns whether the configuration is on the device. */
  const save = () => {
    metadata.setUser({ ...metadata.getMuser() })
    metadata.saveNow()
    return !!db.getItem('QYR_CRM_metadata.shop')
  }
  expect(save()).toBe(true)
  const full = vi.spyOn(db.texts, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  expect(save()).toBe(false)
  full.mockRestore()
  expect(save()).toBe(true)
})

test('a configuration that is too large for the storage doesn’t prevent storing the user', () => {
  const { metadata, db } = startCore(() => ({}), { models: { shop: [{ id: 5, name: 'x'.repeat(1000) }] } })
  const { setItem } = db.texts
  const full = vi.spyOn(db.texts, 'setItem').mockImplementation((key, text) => {
    if (text.length > 1000) throw new DOMException('full', 'QuotaExceededError')
    setItem.call(db.texts, key, text)
  })
  metadata.setUser({ ...metadata.getMuser(), managerRole: 'SECOND' })
  metadata.saveNow()
  expect(db.getItem('QYR_CRM_metadata')).toMatchObject({ merchantId: 12, user: { managerRole: 'SECOND' } })
  expect(db.getItem('QYR_CRM_metadata.shop')).toBeNull()
  full.mockRestore()
})
