// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import type { Environment } from './environment'
import { toAssetUrl, toImageUrl } from './images'
import { provideServices } from './services'

it('makes addresses of stored paths and leaves full ones alone', () => {
  window.QUORVIA_SETTINGS = { assetHost: 'assets.example' }
  provideServices({ environment: { sourceUrl: 'https://img.example/' } as Environment })
  expect([
    toImageUrl('user/a.png'),
    toImageUrl('/user/a.png', { size: 250 }),
    toImageUrl('user/a.png?v=2', { size: 250 }),
    toAssetUrl('crm/a.png'),
    toImageUrl(undefined),
  ]).toEqual([
    'https://img.example/user/a.png',
    'https://img.example/user/a.png?iopcmd=thumbnail&type=8&width=250&height=250',
    'https://img.example/user/a.png?v=2&iopcmd=thumbnail&type=8&width=250&height=250',
    'https://assets.example/crm/a.png',
    '',
  ])
  for (const address of ['http://wx.example/a.png', '//wx.example/a.png', 'data:image/png,xx', 'blob:https://a/b']) {
    expect([toImageUrl(address, { size: 250 }), toAssetUrl(address)]).toEqual([address, address])
  }
})
