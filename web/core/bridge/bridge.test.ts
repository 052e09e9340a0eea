// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import type { BridgeRequest, ShellMessage } from './records'

interface Page {
  getHostMsg(message: ShellMessage): void
  device: { inited: boolean; uuid?: string }
  triggerPushNotificationEvent(notification: unknown): void
}

const page = window as unknown as Page
const posts: BridgeRequest[] = []
const answer = (data?: unknown, keepalive = false) =>
  page.getHostMsg({ event: 'event-call', uid: posts.at(-1)!.uid, ...(data !== undefined && { data, keepalive }) })

beforeEach(async () => {
  posts.length = 0
  window.webView = { postMessage: ({ data }) => posts.push(data as BridgeRequest) }
  await import('./bridge')
})

it('says that the phone is ready when the shell has introduced itself', () => {
  const ready = vi.fn()
  window.addEventListener('deviceready', ready)
  document.dispatchEvent(new Event('DOMContentLoaded'))
  expect(posts[0]).toMatchObject({ event: 'init' })
  expect(page.device.inited).toBe(false)
  page.getHostMsg({ event: 'init', data: { uuid: 'phone' } as never })
  expect(ready).toHaveBeenCalledOnce()
  expect(page.device).toMatchObject({ inited: true, uuid: 'phone' })
})

it('gives a picture as bare base64, and every picture the same quality', () => {
  const chosen = vi.fn()
  navigator.appplugin!.imagePicker('all', [[1024, 1024]], '1', 'jpg', 1024, chosen, vi.fn())
  expect(posts[0]).toMatchObject({ event: 'imagePicker', params: { source: 'all', size: [[1024, 1024]], quality: 80 } })
  answer({ path: '/x.jpg', base64: 'AAAA' })
  expect(chosen).toHaveBeenCalledWith('AAAA')
})

it('calls back once, but for a service that goes on', () => {
  const success = vi.fn()
  const failure = vi.fn()
  const { phonecall } = navigator as unknown as { phonecall: { registerCallReceiver(...callbacks: unknown[]): void } }
  phonecall.registerCallReceiver(success, failure)
  answer({ callState: 'ringing' }, true)
  answer({ callState: 'idle' }, true)
  answer()
  answer({ callState: 'ringing' }, true)
  expect(success).toHaveBeenCalledTimes(2)
  expect(failure).toHaveBeenCalledOnce()
})

it('hands pushes over as a document event', () => {
  const heard = vi.fn()
  document.addEventListener('receivenotification', event => heard(event.data))
  page.triggerPushNotificationEvent({ title: '待办', from: 1 })
  expect(heard).toHaveBeenCalledWith({ title: '待办', from: 1 })
})
