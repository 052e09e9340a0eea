// @vitest-environment node
import type { Socket } from 'node:net'
import { expect, test } from 'vitest'
import type { SocketMessage } from '@/core/socket'
import { createControls } from './controls/controls'
import { lanxin } from './demo/people'
import { firstOf } from './salon/table'
import { day, hour, midnight } from './salon/time'
import { adviser, beautician, headOffice, openTestServer, owner } from './test-server'

const { app, ask, backend, signIn } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const controls = createControls(backend)
const shopId = 11

/**
 * Opens a socket, and returns it with the messages that it receives. By default, the socket comes from the browser with which `signIn`
 * signs in.
 */
async function listen(path: string, userAgent = 'lightMyRequest') {
  const socket = await app.injectWS(path, {
    headers: { host: 'localhost', 'user-agent': userAgent },
    socket: { remoteAddress: '127.0.0.1' } as Socket,
  })
  const messages: SocketMessage[] = []
  socket.on('message', data => messages.push(JSON.parse(String(data))))
  // Attached before the function returns, so that a close by the server right after the handshake
  // isn't missed.
  const closed = new Promise(resolve => socket.on('close', resolve))
  return { socket, messages, closed }
}
const staffOf = ({ mobile }: typeof owner) => backend.accounts.find(mobile).posts[0].staff
/**
 * The server reads neither `shopId` nor `ts` from this address; it takes the shop of the
 * connection from the staff record.
 */
const addressOf = (person: typeof owner) => `/api/socket?merchantId=${lanxin}&shopId=${shopId}&userId=${staffOf(person).id}&clientId=&ts=1`

test('what one employee changes reaches the screens of the shop and of head office', async () => {
  for (const person of [owner, headOffice, beautician]) await signIn(person)
  const listeners = await Promise.all([owner, headOffice, beautician].map(person => listen(addressOf(person))))
  const { id: customerId } = firstOf(
    salon.customers.where(each => each.shopId === shopId && each.distributionSubUserNo === '201' && each.isInvalid === 'N'),
  )
  const start = midnight(Date.now(), 9) + 12 * hour

  const content = [{ type: 'text', title: '护理过程与反馈', value: '皮肤状态稳定' }]
  const changes: [type: string, endpoint: string, body: object][] = [
    ['ACTION', `POST /customer/${lanxin}/action`, { customerId, type: 'CALL', actionTime: Date.now() + day, remark: ['约下次'] }],
    ['RESERVATION', `POST /reservation/${lanxin}/reservation`, { shopId, customerId, startTime: start, endTime: start + hour }],
    ['CUSTOMER', `PATCH /customer/${lanxin}/customer`, { customerIds: [customerId], serviceCycle: 20 }],
    ['LOG', `POST /customer/${lanxin}/log`, { customerId, logTplCode: 'FACE', content }],
  ]
  // The changes are made one after another, because the order of the events is compared below;
  // parallel requests could finish in any order.
  for (const [type, endpoint, body] of changes) {
    // The type is part of the comparison only so that a failure shows which change was refused.
    expect([type, (await ask(adviser, endpoint, { ...body })).code]).toEqual([type, 'SUCCESS'])
  }
  // Events arrive independently of the replies, so the check is repeated until each of the three
  // listeners has ACTION, RESERVATION, CUSTOMER and LOG, in this order.
  await expect
    .poll(() => listeners.map(({ messages }) => messages.map(({ ext }) => ext?.optType)))
    .toEqual(listeners.map(() => changes.map(([type]) => type)))
  // `createUser` is the adviser who made the change, not the employee who receives the event.
  expect(listeners[0]!.messages[0]).toMatchObject({ shopId, ext: { createUser: { id: staffOf(adviser).id } } })
  // The tests share one server. A socket of the owner that stayed open would also count in the
  // later test that expects a pushed event to reach exactly one connection.
  for (const { socket } of listeners) socket.terminate()
})

test('a notification also reaches the screens of the employee, not those of colleagues', async () => {
  for (const person of [owner, beautician]) await signIn(person)
  const listeners = await Promise.all([owner, beautician].map(person => listen(addressOf(person))))
  const { id: customerId } = firstOf(salon.customers.where(each => each.shopId === shopId && each.isInvalid === 'N'))
  const start = midnight(Date.now(), 100) + 12 * hour
  const booking = { shopId, customerId, userId: staffOf(beautician).id, startTime: start, endTime: start + hour }
  expect((await ask(owner, `POST /reservation/${lanxin}/reservation`, booking)).code).toBe('SUCCESS')
  // The owner, who makes the booking, only gets the change of the shop's records. The beautician,
  // for whom it is made, gets the notification first and then the same change.
  await expect
    .poll(() => listeners.map(({ messages }) => messages.map(({ ext }) => ext?.optType)))
    .toEqual([['RESERVATION'], ['MESSAGE', 'RESERVATION']])
  for (const { socket } of listeners) socket.terminate()
})

test('a socket is for an employee who is signed in on the same client, until they sign out', async () => {
  const { id } = await signIn(owner)
  // Waiting for the close is the check itself: if the server accepted this socket, the test would
  // run into its time limit.
  await (
    await listen(addressOf(owner), 'another browser')
  ).closed
  // Only the mobile number matters here, since `staffOf` finds the employee by it. The client is
  // the one on which the owner is signed in, which must not be enough for somebody else.
  const stranger = { ...owner, mobile: firstOf(salon.staff.where(({ no }) => no === '205')).mobile }
  await (
    await listen(addressOf(stranger))
  ).closed

  const { closed, messages } = await listen(addressOf(owner))
  const event = { status: 'SUCCESS', title: '朋友圈已更新' }
  // The count is 1 because the two refused sockets were closed before they were added to the
  // connections.
  expect(controls.pushEvent({ to: { userId: staffOf(owner).id }, event })).toBe(1)
  await expect.poll(() => messages).toEqual([event])
  backend.sessions.end(({ account }) => account.id === id, 'SIGNED_OUT')
  // Before sending, the server drops each connection whose employee is no longer signed in. This
  // push therefore reaches nobody and also terminates the socket, which the last line waits for.
  expect(controls.pushEvent({ to: { userId: staffOf(owner).id }, event })).toBe(0)
  await closed
})

test('a push reaches only the phone on which the user is signed in', async () => {
  await signIn(owner)
  const everyBrowser = await listen('/_/pushes?token=wecom')
  await signIn(owner, { sn: 'phone 1' })
  // `phone%201` is decoded to `phone 1`, the `sn` of the second sign-in; the two must be equal for
  // the push to arrive.
  const { socket, messages } = await listen('/_/pushes?token=phone%201')
  const push = { title: '新预约', extra: { ext: { type: 'TODO_ACTION' } } }
  expect(controls.sendPush({ mobile: owner.mobile, push })).toBe(1)
  await expect.poll(() => messages).toEqual([push])
  // Checked only after the phone has its message; at the start the list would be empty in any
  // case.
  expect(everyBrowser.messages).toEqual([])
  for (const each of [socket, everyBrowser.socket]) each.terminate()
})

test('a long message ends the socket', async () => {
  const { socket, closed } = await listen('/_/pushes?token=phone')
  // The server has no handler for messages on this address, so the content is irrelevant and only
  // the size of 100,000 bytes can end the socket.
  socket.send('x'.repeat(100_000))
  await closed
})
