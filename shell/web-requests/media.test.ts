import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { ImagePickRequest } from '@/core/bridge/records'
import { testEvents } from './test-events'

const photo = '/app/doc/photo.jpg'

async function withFiles(...paths: string[]) {
  const events = testEvents()
  for (const path of paths) await events.phone.files.write(path, 'content')
  return events
}

describe('pictures', () => {
  beforeEach(() => {
    vi.setSystemTime(5)
    vi.spyOn(console, 'log').mockImplementation(() => {})
    return () => vi.useRealTimers()
  })

  it.each<[string, ImagePickRequest, { width: number; height: number }, object, object | undefined]>([
    [
      'wide, with a box',
      { size: [[1024, 1024]] },
      { width: 400, height: 300 },
      { ratio_x: 1024, ratio_y: 1024, compress_quality: 100, compress_format: 'jpg' },
      { width: 1024 },
    ],
    [
      'as wide as its box',
      { size: [[200, 100]], quality: '60' },
      { width: 400, height: 200 },
      { compress_quality: 100 },
      { height: 100, quality: 60 },
    ],
    [
      'cropped freely into a box',
      { size: [[100, 100]], freeCrop: true },
      { width: 100, height: 300 },
      { compress_quality: 100 },
      { height: 100 },
    ],
    [
      'without a box',
      { size: [0], filetype: 'PNG' },
      { width: 300, height: 300 },
      { compress_quality: 80, compress_format: 'png' },
      undefined,
    ],
    ['too large for a page', {}, { width: 4000, height: 3000 }, {}, { width: 2048 }],
  ])('crops a picture %s', async (_name, request, size, crop, compress) => {
    const { phone, ask } = await withFiles('/app/doc/cropped.jpg')
    vi.mocked(phone.pictures.crop).mockResolvedValue({ path: '/app/doc/cropped.jpg', ...size })
    expect(await ask('imagePicker', request)).toEqual({ path: '/app/doc/cropped.jpg', base64: btoa('content') })
    const options = vi.mocked(phone.pictures.crop).mock.calls[0]![0]
    expect(options).toMatchObject({ source_path: `file://${photo}`, ...crop })
    if (request.freeCrop) expect(options).not.toHaveProperty('ratio_x')
    expect(vi.mocked(phone.pictures.compress).mock.calls[0]?.[0]).toEqual(compress && expect.objectContaining(compress))
  })

  it('skips a picture that can’t be scaled', async () => {
    const { phone, ask } = await withFiles('/1.jpg', '/3.jpg')
    vi.mocked(phone.pictures.chooseImage).mockResolvedValue(['/1.jpg', '/2.jpg', '/3.jpg'])
    vi.mocked(phone.pictures.compress).mockImplementation(async ({ path }) => {
      if (path === '/2.jpg') throw new Error('unreadable')
      return { path }
    })
    expect((await ask('imagePicker.getPictures', { showLoading: true })).paths).toEqual(['/1.jpg', '/3.jpg'])
    expect(phone.dialogs.hideLoading).toHaveBeenCalled()
  })

  it.each([
    ['HTTPS://x.example/a.png', '/app/doc/cache/save_img_tmp-5.png', '/app/doc/cache/save_img_tmp-5.png'],
    ['file:///app/doc/a.png', '_doc/a.png', '_doc/a.png'],
    ['/app/www/a.png', '_www/a.png', '_www/a.png'],
    ['FILE:///sdcard/DCIM/a.png', '/sdcard/DCIM/a.png', '/sdcard/DCIM/a.png'],
    ['_www/static/logo.png', '_www/static/logo.png', '_www/static/logo.png'],
  ])('saves %s to the album', async (url, path, reply) => {
    const { phone, ask } = testEvents()
    vi.mocked(phone.network.download).mockImplementation(async ({ target }) => {
      await phone.files.write(target, 'content')
      return { status: 200, path: phone.files.toAbsolute(target) }
    })
    expect(await ask('saveImage', { url })).toBe(reply)
    expect(phone.pictures.saveToAlbum).toHaveBeenCalledWith({ path })
    expect(await phone.files.list('_doc/cache')).toEqual([])
  })

  it.each([
    [{}, 'no url'],
    [{ url: 'c:\\a.png' }, 'unknow format path:c:\\a.png'],
    [{ url: 'https://x.example/a.png' }, '下载失败'],
    [{ url: 'https://x.example/a', format: '../../x' }, 'This format can end no file’s name'],
  ])('refuses to save %o', async (params, message) => {
    await expect(testEvents().ask('saveImage', params)).rejects.toThrow(message)
  })

  it('replaces path separators in file names but keeps Chinese text', async () => {
    const { phone, ask } = testEvents()
    await ask('saveBase64Image', { data: 'AAAA', prefix: '../海报/1' })
    expect(phone.pictures.writeBitmap).toHaveBeenCalledWith({ data: 'AAAA', target: '_doc/cache/.._海报_1.png', quality: 80 })
  })

  it('saves pictures with the same name one after the other', async () => {
    const { phone, ask } = testEvents()
    const saved: string[] = []
    vi.mocked(phone.pictures.writeBitmap).mockImplementation(({ data, target }) => phone.files.write(target, data))
    vi.mocked(phone.pictures.saveToAlbum).mockImplementation(async ({ path }) => {
      saved.push(await phone.files.readText(path))
      return { path }
    })
    await Promise.all(['AAAA', 'BBBB'].map(data => ask('saveBase64Image', { data, prefix: '海报' })))
    expect(saved).toEqual(['AAAA', 'BBBB'])
  })

  it('fails for a video without a picture', async () => {
    await expect(testEvents().ask('moviePicker')).rejects.toThrow('video_thumbnail-5.png')
  })
})

it('reads only files of the running package', async () => {
  const { ask } = await withFiles('_www/hybrid/html/dist/Info.txt', '_www/hybrid/html/other/Info.txt')
  expect(await ask('readFile', { filePath: 'Info.txt' })).toBe('content')
  expect(await ask('readFile', { filePath: 'a/../Info.txt' })).toBe('content')
  for (const filePath of ['../other/Info.txt', 'a/../../other/Info.txt', '/app/www/hybrid/html/other/Info.txt', '..\\other\\Info.txt']) {
    await expect(ask('readFile', { filePath })).rejects.toThrow('not in the package')
  }
})
