import { beforeEach, describe, expect, it, vi } from 'vitest'
import { provideStandIns } from '../test-services'
import { read, write } from './calls'
import { asSent, id, list, needed, number, optional, orNull, shape, text, time, type RecordOf } from './shape'

const request = vi.fn()

beforeEach(() => {
  request.mockReset().mockResolvedValue({ code: 'SUCCESS', content: null })
  provideStandIns({ request })
})

const returns = orNull(asSent)
const bill = 'GET /cashier/{merchantId}/bill/:id'

describe('a call', () => {
  it.each([
    [
      'the id from the record, which is sent whole',
      () => read<object, unknown>(bill, { returns })({ id: 7, type: 'BILL' }),
      { url: '/cashier/{merchantId}/bill/7', params: { id: 7, type: 'BILL' } },
    ],
    ['the argument as the id', () => read<number, unknown>(bill, { returns })(7), { url: '/cashier/{merchantId}/bill/7' }],
    [
      'the second argument before the record',
      () => write<object>('PATCH /action/:id')({ id: 1, name: 'a' }, 2),
      { method: 'PATCH', url: '/action/2', data: { id: 1, name: 'a' } },
    ],
    [
      'an id that would be more than one segment',
      () => read<string, unknown>(bill, { returns })('../../user?x=1#'),
      { url: '/cashier/{merchantId}/bill/..%2F..%2Fuser%3Fx%3D1%23' },
    ],
    [
      'several names, also in the query',
      () => write<object>('PUT /advert/:id?type=:type')({ name: 'a' }, { id: 3, type: 'a&b' }),
      { method: 'PUT', url: '/advert/3?type=a%26b', data: { name: 'a' } },
    ],
    [
      'a DELETE with a body, flags and a conversion',
      () => write<number[]>('DELETE /shift', { asBody: true, mutex: true, sends: ids => ({ ids: `${ids}` }) })([1, 2]),
      { method: 'DELETE', url: '/shift', data: { ids: '1,2' }, mutex: true },
    ],
    [
      'a list as the body',
      () => read<object, unknown>('POST /userAction', { returns })([{ module: 'APPROVAL' }]),
      { method: 'POST', url: '/userAction', data: [{ module: 'APPROVAL' }] },
    ],
    ['nothing', () => read<void, unknown>('GET /config', { returns })(), { url: '/config' }],
  ])('takes %s', async (_, call, expected) => {
    await call()
    expect(request.mock.calls).toMatchObject([[{ method: 'GET', ...expected }]])
  })

  it.each([undefined, null, '', '.', '..', NaN, {}])('sends nothing when its id is %j', async id => {
    await expect(write<object>('DELETE /action/:id')({ id })).rejects.toThrow('id')
    expect(request).not.toHaveBeenCalled()
  })
})

interface Course extends RecordOf<typeof course> {}
const course = shape({
  id: needed(id),
  name: text,
  price: optional(number),
  buyer: shape({ name: text }),
  items: list(shape({ no: text, times: optional(number) })),
  end: optional(time),
  remark: optional(text),
})
const readCourses = read<void, Course[]>('GET /courses', { returns: list(course) })
const readCourse = read<void, Course>('GET /course', { returns: course })
const respond = (content: unknown) => request.mockResolvedValue({ code: 'SUCCESS', message: '操作成功', content })

describe('the content of a reply', () => {
  it('is completed: texts and lists are empty, numbers are read from texts and never become 0, unusable records are left out', async () => {
    respond([
      { id: '7', price: '1250', items: [{ no: 15, times: 'x' }, undefined], end: '2026-03-09 10:05', extra: 'kept' },
      { name: 'without the required id' },
      { id: 8, price: undefined, name: '护理', buyer: { name: '顾清扬' }, items: '', end: String(+new Date(2026, 2, 9)) },
    ])
    expect((await readCourses()).content).toEqual([
      { id: 7, name: '', price: 1250, buyer: { name: '' }, items: [{ no: '15' }], end: +new Date(2026, 2, 9, 10, 5), extra: 'kept' },
      { id: 8, name: '护理', buyer: { name: '顾清扬' }, items: [], end: +new Date(2026, 2, 9) },
    ])
  })

  it('is an error if the record is missing, but not if a list is', async () => {
    respond(undefined)
    await expect(readCourse()).rejects.toMatchObject({ message: '操作成功' })
    expect((await readCourses()).content).toEqual([])
  })

  it('is an error if none of its records can be used, because the list would look empty', async () => {
    respond([{ name: 'without the required id' }])
    await expect(readCourses()).rejects.toMatchObject({ code: 'SUCCESS' })
  })

  it('is compared with its description in development, once per call', async () => {
    vi.stubEnv('MODE', 'development')
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    respond({ id: 1, name: '', price: 1, items: [], naem: '护理' })
    await readCourse()
    await readCourse()
    expect(warn.mock.calls).toEqual([[expect.stringContaining('GET /course'), 'unknown: naem, missing: buyer']])
    vi.unstubAllEnvs()
  })
})
