import { beforeEach, expect, it, vi } from 'vitest'
import { noReply } from './handlers'
import { handleShareChoices } from './external-apps'
import { testEvents } from './test-events'

let events: ReturnType<typeof testEvents>
const choose = async (name: 'share_to_weixin_friend' | 'share_to_weixin_timeline' | 'share_popup_cancel') => {
  events.bus.emit(name, {})
  await new Promise(resolve => setTimeout(resolve))
}

beforeEach(() => {
  events = testEvents()
  return handleShareChoices()
})

it('shares to the target chosen in the popup, regardless of the requested scene', async () => {
  expect(await events.ask('share', { type: 0, title: 'a', imageUrl: 'https://x.example/1.png', scene: 'WXSceneSession' })).toBe(noReply)
  expect(events.phone.pages.showWindow).toHaveBeenCalledWith('share_popup', 300)
  await choose('share_to_weixin_timeline')
  expect(events.phone.sharing.toWeixin).toHaveBeenCalledWith(expect.objectContaining({ title: 'a', scene: 'WXSceneTimeline' }))
  expect(events.replies).toEqual([{ uid: '1' }])
})

it('shares local pictures through the system', async () => {
  vi.mocked(events.phone.pictures.saveToAlbum).mockResolvedValue({ path: 'file:///album/1.png' })
  await events.ask('share', { type: 2, imageContent: 'AAAA' })
  await choose('share_to_weixin_friend')
  expect(events.phone.pictures.writeBitmap).toHaveBeenCalledWith(expect.objectContaining({ target: '_doc/cache/shared_img_tmp.png' }))
  expect(events.phone.sharing.withSystem).toHaveBeenCalledWith({
    type: 'image',
    href: 'https://quorvia.example/',
    imageUrl: 'file:///album/1.png',
  })
})

it('treats a return to the app as success and a closed popup as cancelled', async () => {
  vi.mocked(events.phone.sharing.toWeixin).mockReturnValue(new Promise(() => {}))
  await events.ask('share', { type: 1, summary: 'first' }, 'first')
  await choose('share_to_weixin_friend')
  await events.ask('share', { type: 1, summary: 'second' }, 'second')
  events.phone.emitAppEvent('resume')
  events.phone.emitAppEvent('resume')
  await choose('share_popup_cancel')
  expect(events.replies).toEqual([{ uid: 'first' }, { uid: 'second', error: { code: 'cancel_err', message: 'user cancelled' } }])
})

it('opens only web addresses in the embedded browser', async () => {
  await events.ask('openEmbeddedBrowser', { url: 'https://x.example/?a=1&b=2' })
  for (const url of ['javascript:alert(1)', 'file:///app/doc/a.html', '/hybrid/html/dist/index.html']) {
    await expect(events.ask('openEmbeddedBrowser', { url })).rejects.toThrow()
  }
  expect(events.phone.pages.open).toHaveBeenCalledOnce()
})

it('reports why a mini program can’t be opened', async () => {
  vi.mocked(events.phone.sharing.services).mockRejectedValue({ errMsg: 'not installed' })
  expect(await events.ask('openMiniProgram', {})).toBe(noReply)
  expect(events.phone.dialogs.alert).toHaveBeenCalledWith('当前环境没有微信!not installed')
})
