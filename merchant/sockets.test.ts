// @vitest-environment node
import { expect, test } from 'vitest'
import { createControls } from './controls/controls'
import { lanxin } from './demo/people'
import { openTestServer, owner } from './test-server'

const { app, backend, signIn } = await openTestServer()
const controls = createControls(backend)

/** Opens a socket and gives what the next message says. */
async function listen(path: string) {
  const socket = await app.injectWS(path, { headers: { host: 'localhost' } })
  const next = new Promise(resolve => socket.on('message', data => resolve(JSON.parse(String(data)))))
  return { socket, next }
}

test('an event reaches whom it is for', async () => {
  const { userId, shopId } = await signIn(owner)
  const who = `merchantId=${lanxin}&shopId=${shopId}&userId=${userId}`
  const { socket, next } = await listen(`/api/socket?${who}&clientId=&ts=1`)
  socket.send('ping')
  const event = { status: 'SUCCESS', title: '朋友圈已更新' }
  expect(controls.pushEvent({ to: { merchantId: lanxin, userId: userId + 1 }, event })).toBe(0)
  expect(controls.pushEvent({ to: { shopId }, event })).toBe(1)
  expect(await next).toEqual(event)
  socket.terminate()
})

test('a push reaches the phone she is signed in on', async () => {
  await signIn(owner, { sn: 'phone 1' })
  const { socket, next } = await listen('/_/pushes?token=phone%201')
  const push = { title: '新预约', extra: { ext: { type: 'TODO_ACTION' } } }
  expect(controls.sendPush({ mobile: owner.mobile, push })).toBe(1)
  expect(await next).toEqual(push)
  socket.terminate()
})
