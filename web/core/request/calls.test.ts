import { beforeEach, describe, expect, it, vi } from 'vitest'
import { provideServices } from '../services'
import { read, write } from './calls'
import type { RequestClient } from './client'

const request = vi.fn()

beforeEach(() => {
  request.mockReset().mockResolvedValue({ code: 'SUCCESS', content: null })
  provideServices({ request: request as unknown as RequestClient })
})

const bill = 'GET /cashier/{merchantId}/bill/:id'

describe('a call', () => {
  it.each([
    ['the id from the record, which travels whole', () => read<object>(bill)({ id: 7, type: 'BILL' }),
      { url: '/cashier/{merchantId}/bill/7', params: { id: 7, type: 'BILL' } }],
    ['the argument as the id', () => read<number>(bill)(7), { url: '/cashier/{merchantId}/bill/7' }],
    ['the second argument before the record', () => write<object>('PATCH /action/:id')({ id: 1, name: 'a' }, 2),
      { method: 'PATCH', url: '/action/2', data: { id: 1, name: 'a' } }],
    ['an id that wants to be more than one segment', () => read<string>(bill)('../../user?x=1#'),
      { url: '/cashier/{merchantId}/bill/..%2F..%2Fuser%3Fx%3D1%23' }],
    ['several names, also in the query',
      () => write<object>('PUT /advert/:id?type=:type')({ name: 'a' }, { id: 3, type: 'a&b' }),
      { method: 'PUT', url: '/advert/3?type=a%26b', data: { name: 'a' } }],
    ['a DELETE with a body, flags and a conversion',
      () => write<number[]>('DELETE /shift', { asBody: true, mutex: true, sends: ids => ({ ids: `${ids}` }) })([1, 2]),
      { method: 'DELETE', url: '/shift', data: { ids: '1,2' }, mutex: true }],
    ['a list as the body', () => read('POST /userAction')([{ module: 'APPROVAL' }]),
      { method: 'POST', url: '/userAction', data: [{ module: 'APPROVAL' }] }],
    ['nothing', () => read('GET /config')(), { url: '/config' }],
  ])('takes %s', async (_, call, expected) => {
    await call()
    expect(request.mock.calls).toEqual([[{ method: 'GET', ...expected }]])
  })

  it.each([undefined, null, '', '.', '..', NaN, {}])('sends nothing when its id is %j', async id => {
    await expect(write<object>('DELETE /action/:id')({ id })).rejects.toThrow('id')
    expect(request).not.toHaveBeenCalled()
  })
})
