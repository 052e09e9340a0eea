// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createStorage } from '../storage'
import { getAuthUrl } from './authorize'

const sign = { corpid: 'corp', agentid: '7', timestamp: 1, nonceStr: '', signature: '', agentSignature: '' }

test('WeCom’s authorisation page returns to the same page with its parameters, but without a used code', () => {
  window.QUORVIA_SETTINGS = { wecomAuthorizeUrl: 'https://wecom.example/authorize' }
  const db = createStorage()
  db.setItem('last-query', { taskId: '3' })
  const page = '#/pagesD/dashboard/pushRedirect/index?query=%7B%22msgId%22%3A5%7D&type=1'
  location.hash = `${page}&code=used&state=STATE`
  const { searchParams } = new URL(getAuthUrl(db, sign))
  expect(searchParams.get('redirect_uri')).toBe(location.href.split('#')[0] + page)
  expect(searchParams.get('appid')).toBe('corp')
})
